import { openHome } from '@/app/startup/home'
import { t } from '@/core/locale/i18n'
import { navigator, router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import type { RouteName } from '@/core/routes'
import { isDemoMode, isSignedIn } from '@/core/session/demo-site'
import { useWifiStore } from '@/on-site/tables/wifi-store'
import { showToast } from '@/runtime'

/** Opens a flow over the present page, to which its end leads back. */
function enter(first: RouteName, params: Record<string, unknown>): void {
  if (isDemoMode()) return showToast(t('solvane.app.common.layout.indexTips1'))
  // An expired sign-in leaves its user's networks, for him alone.
  if (!isSignedIn()) useWifiStore().clearHomeWiFiInfo()
  // As the present page's own move: of two quick taps the first counts.
  void navigator.movesOf(navigator.top()!).push(first, params)
}

/** Puts a module on the home WiFi. */
export function enterNetworkSetup(
  params: {
    /** What the operation log calls the way in. */
    code?: 'WifiConfiguration' | 'ReplaceNetworkButton'
    /** Serial number of the only module whose access point will do. */
    pn?: string
  } = {},
): void {
  enter(ofSite('SelectConnectionMode'), params)
}

/** From a new module to its plant, on the International site. */
export const enterQuickInstall = (): void => enter('IntlConnectingDevice', { isFromQuickInstall: 'true' })

const isOfFlow = ({ route }: (typeof navigator.stack)[number]) =>
  /\/(wifi-config|quick-install)\//.test(route.path)

/** For the first page of a flow that goes: unless another one lies beneath, the home networks are forgotten. */
export function forgetHomeNetworks(): void {
  if (!navigator.stack.some(isOfFlow)) useWifiStore().clearHomeWiFiInfo()
}

/** Back to the page that the flow was entered from. */
export function leaveFlow(): void {
  const { stack } = navigator
  const origin = stack.findLastIndex((page) => !isOfFlow(page))
  if (origin < 0) void openHome()
  else void router.back(stack.length - 1 - origin)
}
