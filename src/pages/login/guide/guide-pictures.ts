import { settings } from '@/core/settings/settings'
import { serverConfig } from '@/core/http/http-client'
import { staticUrl } from '@/core/settings/static-url'

export interface GuidePicture {
  name: string
  image: string
}

/** "https://uat.cloud.example/api" keeps its pictures at "https://uatoss.cloud.example". */
export function objectStorageBase(server: string): string {
  const [, scheme = '', uat, host = ''] = /^(\w+:\/\/)?(uat\.)?([^/]*)/.exec(server) ?? []
  return `${scheme}${uat ? 'uatoss.' : 'oss.'}${host}`
}

export function guidePictures(china: boolean) {
  const server = china ? serverConfig.CHINA_SERVER_URL : serverConfig.INTERNATIONAL_SERVER_URL
  const base = settings.objectStorageUrl || objectStorageBase(server)
  const place = china ? 'cn' : 'en'
  const picture = (name: string): GuidePicture => ({ name, image: `${base}/app/guideImage/${name}.png` })
  return {
    welcome: { ...picture(`company-welcome-${place}`), button: china ? '立即体验' : 'Welcome' },
    brand: [1, 2, 3, 4].map((number) => picture(`brand-guide-${place}-${number}`)),
  }
}

/** The copy that comes with the app, for when object storage can't be reached. */
export const shippedPicture = (name: string): string => staticUrl(`/static/images/guide/${name}.png`)
