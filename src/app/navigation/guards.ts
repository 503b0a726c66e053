import { omit } from 'es-toolkit'
import type { GuardRule } from '@/runtime'
import { loginPage } from '@/core/navigation/login-page'
import { navigator, router } from '@/core/navigation/router'
import { isSignedIn } from '@/core/session/demo-site'
import { useUpgradeStore } from '@/app/upgrade/upgrade-store'

const loginPages = ['Login', 'Intl_Login']

/** A page under forced function upgrade opens the upgrade page instead. */
const functionUpgrade: GuardRule = (to) => {
  const upgrade = useUpgradeStore()
  const { path } = to.route
  if (!upgrade.isClosed(path)) return true
  return { kind: 'push', to: 'FunctionUpgrade', params: upgrade.prepare(path) }
}

const signIn: GuardRule = (to) => {
  if (to.route.ignoreAuth || loginPages.includes(to.name) || isSignedIn()) return true
  // A user who is on the login page already keeps what he has typed.
  if (router.currentName() === loginPage()) return false
  // The login page's address shows all that it gets.
  const harmless = omit(to.params, [...(to.route.memory ?? [])])
  const params = { redirect: to.name, tabBar: to.route.tabBar, ...harmless }
  // Pages of a sign-in that has ended are nothing to go back to.
  const hasEnded = navigator.stack.some(({ name, route }) => !route.ignoreAuth && !loginPages.includes(name))
  return { kind: hasEnded ? 'replaceAll' : 'push', to: loginPage(), params }
}

/** A signed-in user who goes to sign in again starts afresh. */
const freshLogin: GuardRule = (to, kind) => {
  if (!loginPages.includes(to.name) || !isSignedIn() || kind === 'replaceAll') return true
  return { kind: 'replaceAll', to: to.name }
}

export const guards: GuardRule[] = [functionUpgrade, signIn, freshLogin]
