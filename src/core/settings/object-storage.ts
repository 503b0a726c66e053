import { isInternationalSite } from '@/core/locale/locale-store'
import { settings } from './settings'

/** "https://uat.cloud.example/api" keeps its pictures at "https://uatoss.cloud.example". */
function objectStorageBase(server: string): string {
  const [, scheme = '', uat, host = ''] = /^(\w+:\/\/)?(uat\.)?([^/]*)/.exec(server) ?? []
  return `${scheme}${uat ? 'uatoss.' : 'oss.'}${host}`
}

/** Address of a picture that the platform keeps, for the given site. */
export function objectStorage(path: string, international = isInternationalSite()): string {
  const server = international ? settings.internationalServerUrl : settings.chinaServerUrl
  return (settings.objectStorageUrl || objectStorageBase(server)) + path
}
