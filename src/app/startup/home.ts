/*
 * Chooses the start page anew at each call: a login page without a sign-in, otherwise the site's
 * own form of Overview. `openHome` puts it in place of all open pages.
 */
import { loginPage } from '@/core/navigation/login-page'
import { router } from '@/core/navigation/router'
import { ofSite } from '@/core/navigation/twins'
import { isSignedIn } from '@/core/session/demo-site'
import type { RouteName } from '@/core/routes'

/** Where the current site begins for this user. */
export function homePage(): RouteName {
  if (!isSignedIn()) return loginPage()
  return ofSite('Overview')
}

export const openHome = () => router.replaceAll(homePage())
