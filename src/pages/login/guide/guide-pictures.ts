/*
 * Builds the addresses of the guide's pictures in object storage, with "cn" or "en" in each name
 * according to one flag, and offers the address of a bundled copy by the same kind of name.
 */
import { objectStorage } from '@/core/settings/object-storage'
import { staticUrl } from '@/core/settings/static-url'

export interface GuidePicture {
  name: string
  image: string
}

export function guidePictures(china: boolean) {
  const place = china ? 'cn' : 'en'
  // Outside China the second argument is true: the flag goes in turned round.
  const picture = (name: string): GuidePicture => ({
    name,
    image: objectStorage(`/app/guideImage/${name}.png`, !china),
  })
  return {
    welcome: { ...picture(`company-welcome-${place}`), button: china ? '立即体验' : 'Welcome' },
    brand: [1, 2, 3, 4].map((number) => picture(`brand-guide-${place}-${number}`)),
  }
}

/** The copy that comes with the app, for when object storage can't be reached. */
export const shippedPicture = (name: string): string => staticUrl(`/static/images/guide/${name}.png`)
