import { computed, reactive, ref } from 'vue'
import { devBingSnCheckApi } from '@/api/plant'
import { isSuccess } from '@/core/http/envelope'
import { t } from '@/core/locale/i18n'
import type { SnCheck } from '@/core/records/plant'
import { letClientTell } from '@/core/requests/who-tells'

const ACCEPTED = 200

/** Makers of devices. What another maker built reports by itself, so nobody asks the cloud about it. */
export const Maker = { OWN: '100', OTHER: '1000' } as const
export const makers = () => [
  { value: Maker.OWN, label: t('solvane.app.common.layout.kestrane') },
  { value: Maker.OTHER, label: t('solvane.app.common.layout.other') },
]

/** The devices that a new plant starts with. */
export function useNewDevices(scanned: string) {
  const maker = ref<string | number>('')
  let id = 0
  const entries = reactive([{ id: id++, sn: scanned }])
  const numbers = computed(() => [...new Set(entries.map(({ sn }) => sn.trim()).filter(Boolean))])
  /** What the cloud says of a serial number, whichever entry holds it. */
  const answers = reactive(new Map<string, SnCheck>())

  const isAccepted = (sn: string) =>
    maker.value === Maker.OTHER || answers.get(sn.trim())?.resCode === ACCEPTED

  let asked: { about: string; answered: Promise<void> } | undefined
  async function ask(snList: string[]): Promise<void> {
    const reply = await devBingSnCheckApi({ snList }).catch(letClientTell)
    if (isSuccess(reply)) for (const answer of reply?.result ?? []) answers.set(answer.sn, answer)
  }
  /** Asks about all that the cloud has not accepted. */
  async function check(): Promise<void> {
    const snList = numbers.value.filter((sn) => !isAccepted(sn))
    if (!snList.length) return
    const about = snList.join()
    // The tap that goes on also leaves the field. The same question again would end the first one unanswered.
    if (asked?.about !== about) {
      const question = { about, answered: ask(snList) }
      asked = question
      void question.answered.then(() => asked === question && (asked = undefined))
    }
    await asked.answered
  }
  void check()

  async function problem(): Promise<string | undefined> {
    if (entries.some(({ sn }) => !sn.trim())) return t('solvane.app.index.createstation.deviceSnPlaceholder')
    await check()
    const refused = numbers.value.find((sn) => !isAccepted(sn))
    if (refused) return answers.get(refused)?.errorMsg || t('solvane.app.common.layout.networkError')
    return maker.value ? undefined : t('solvane.app.index.createstation.deviceManufacturerSelectTip')
  }

  return {
    maker,
    entries,
    check,
    add: () => void entries.push({ id: id++, sn: '' }),
    remove: (index: number) => void entries.splice(index, 1),
    refusalOf: (sn: string) => (isAccepted(sn) ? '' : (answers.get(sn.trim())?.errorMsg ?? '')),
    problem,
    body: () => ({ deviceDataSourceCode: String(maker.value), snList: numbers.value }),
  }
}
