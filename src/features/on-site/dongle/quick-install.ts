import { openHome } from '@/app/startup/home'
import { t } from '@/core/locale/i18n'
import type { usePage } from '@/core/navigation/page'
import { isSignedIn } from '@/core/session/demo-site'
import { phone } from '@/phone'
import { leaveFlow } from '@/on-site/provisioning/entry'

/** Steps of the quick install, for the step bar. */
export const installSteps = () => [
  { value: 1, title: t('solvane.app.common.business.device') },
  { value: 2, title: t('solvane.app.common.layout.syetem') },
  { value: 3, title: t('solvane.app.common.layout.network') },
]

/** On to the plant of the module `pn`, as far as the cloud can be asked about it. */
export async function passNetworkStep(
  { push }: Pick<ReturnType<typeof usePage>, 'push'>,
  { pn }: { pn?: unknown },
): Promise<void> {
  if (!isSignedIn()) return leaveFlow()
  const isOffline = (await phone.network.type().catch(() => 'none')) === 'none'
  if (isOffline) void openHome()
  else void push('Intl_CreateOrselectPlant', { pn })
}
