import { computed, onScopeDispose, reactive, ref, watch } from 'vue'
import { FetchStatus } from '@/core/enums'
import { t } from '@/core/locale/i18n'
import { isOtherDevice } from '@/on-site/acquisition/answering-device'
import type { DataSource, RecordScope } from '@/on-site/acquisition/run'
import { numberToVersion } from '@/on-site/codec'
import type { CurrentDevice } from '@/on-site/devices'
import { DeviceRefusal, LinkCancelled, LinkTimeout } from '@/on-site/errors'
import { useLocalDebugStore } from '@/on-site/records/local-debug-store'
import { RecordBusinessType } from '@/on-site/records/types'
import { useTcpSocket } from '@/on-site/sci/tcp-link'
import { eventNames } from '@/on-site/tables/event-names'
import { phone } from '@/phone'
import { showToast } from '@/runtime'
import { needTables } from '../need-tables'
import { dataKinds, type DataKind } from './cards'

/** What the user wants of a kind of data, and how far it is. */
export interface DataChoice {
  kind: DataKind
  isTicked: boolean
  scope: RecordScope
  sources: DataSource['key'][]
  status: FetchStatus
  /** Per cent. */
  progress: number
}

/** Takes what the latest acquisition has left of a kind out of what the device's details list. The saved records stay. */
function forget(device: CurrentDevice, type: RecordBusinessType): void {
  const store = useLocalDebugStore()
  if (type === RecordBusinessType.EVENT) return store.updateLocalEventRecordList(device.sn, [])
  for (const { id, sn, businessType } of store.getAllRecords) {
    if (sn === device.sn && businessType === type) store.removeFaultRecord(id)
  }
}

/** Fetches the records that a device keeps, over a link of its own. */
export function useAcquisition(device: CurrentDevice) {
  const protocol = ref(device.productProtocol)
  const own = computed<CurrentDevice>(() => ({ ...device, productProtocol: protocol.value }))
  const sources = ref<readonly DataSource[]>([])
  const choices = reactive(
    dataKinds.map<DataChoice>((kind) => ({
      kind,
      isTicked: true,
      scope: kind.scopes[0]!.scope,
      sources: [],
      status: FetchStatus.NOT_GETTING,
      progress: 0,
    })),
  )
  const isRunning = ref(false)

  /** The device's version says which parts it has. */
  async function nameSources(): Promise<void> {
    await needTables()
    const found = eventNames(own.value).sources
    if (found.length === sources.value.length) return
    sources.value = found
    for (const choice of choices) choice.sources = found.map(({ key }) => key)
  }

  const link = useTcpSocket(
    phone.tcp,
    (version) => {
      protocol.value = numberToVersion(version)
      void nameSources()
    },
    device,
  )
  /** Why nothing can be fetched, as long as that is so. */
  const problem = ref('')
  function explain(): void {
    const why = link.whyClosed()
    const text = why instanceof DeviceRefusal ? 'otherDevice' : 'connectFail'
    problem.value = why ? t(`solvane.app.localDebug.dataAcquisition.${text}`) : ''
  }
  watch(link.isConnected, explain)

  const leaving = new AbortController()
  onScopeDispose(() => {
    leaving.abort()
    link.closeTcpSocket()
  })

  /** True when the device answers; otherwise the user knows why not. */
  async function connect(): Promise<boolean> {
    if (link.isHandshakeSuccess.value) return true
    if (!link.isConnected.value) await link.connectWithRetry().finally(explain)
    const answers = await link.waitForHandshake()
    if (answers && (await isOtherDevice(link, device.sn, leaving.signal))) link.refuseDevice()
    // When another device answers, the link has said so itself.
    if (link.whyClosed() instanceof LinkTimeout) {
      showToast(t('solvane.app.localDebug.dataAcquisition.connectFail'))
    }
    return link.isConnected.value
  }

  async function fetch(choice: DataChoice): Promise<void> {
    forget(device, choice.kind.type)
    Object.assign(choice, { status: FetchStatus.GETTING_IN, progress: 0 })
    try {
      choice.status = await choice.kind.fetch(
        {
          link,
          device: own.value,
          sources: choice.sources.map((key) => sources.value.find((source) => source.key === key)!),
          onProgress: (percent) => void (choice.progress = percent),
          signal: leaving.signal,
        },
        choice.scope,
      )
      const hasNoEvents =
        choice.status === FetchStatus.NO_DATA && choice.kind.type === RecordBusinessType.EVENT
      if (hasNoEvents) showToast(t('solvane.app.localDebug.dataAcquisition.noRecorded'))
    } catch (error) {
      if (error instanceof LinkCancelled) throw error
      choice.status = FetchStatus.FAIL
    }
    choice.isTicked = false
  }

  /** Fetches one kind of data after another. Without the link the others wait for the user. */
  async function run(wanted: readonly DataChoice[]): Promise<void> {
    // Two taps may have waited for the same link.
    if (isRunning.value) return
    isRunning.value = true
    try {
      for (const choice of wanted) {
        if (link.isConnected.value) await fetch(choice)
      }
    } catch (error) {
      if (!(error instanceof LinkCancelled)) throw error
    } finally {
      isRunning.value = false
    }
  }

  const forgetAll = () => dataKinds.forEach(({ type }) => forget(device, type))
  forgetAll()
  // Only this page leads to the fetched records.
  onScopeDispose(forgetAll)
  void nameSources()
  return { own, sources, choices, problem, isRunning, connect, run }
}
