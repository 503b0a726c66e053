import { useUsersStore } from './users-store'

/** Nothing is allowed before the list has come; where a reply brought none, nothing is known to be forbidden. */
export const hasButtonPermission = (code: string): boolean =>
  useUsersStore().buttonsPermissions?.includes(code) ?? true

/** Whether the user's menus hold the page of a tab. */
export function hasMenuPagePermission(path: string): boolean {
  const menus = useUsersStore().menuPermissions
  return !Array.isArray(menus) || menus.some((menu) => menu.url?.replace(/^\//, '') === path)
}
