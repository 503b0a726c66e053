import { unsupported } from './capability'
import type { Place, Point } from './location'

/** Pages of the app that do what a system leaves to it; handed down at start. */
export interface PhonePages {
  /** Rejects as cancelled. */
  pickPlace(start?: Point): Promise<Place>
  previewImages(urls: string[], current: number): Promise<void>
}

export const phonePages: PhonePages = {
  pickPlace: () => Promise.reject(unsupported('No page to pick a place on.')),
  previewImages: () => Promise.reject(unsupported('No page to show pictures on.')),
}
