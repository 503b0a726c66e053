import { useUsersStore } from './users-store'

/** A missing list withholds nothing; an empty one, as before loading, allows nothing. */
export function hasButtonPermission(code: string): boolean {
  const codes = useUsersStore().buttonsPermissions
  return !Array.isArray(codes) || codes.includes(code)
}

/** Whether the user's menus hold the page of a tab. */
export function hasMenuPagePermission(path: string): boolean {
  const menus = useUsersStore().menuPermissions
  return !Array.isArray(menus) || menus.some((menu) => menu.url?.replace(/^\//, '') === path)
}
