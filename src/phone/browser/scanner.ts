/*
 * Offers the reading of codes where the browser has `BarcodeDetector`. The check comes before the
 * import, so other browsers load nothing and get an error with the same text as `reason`.
 */
import { unsupported } from '../capability'
import type { Scanner } from '../scanner'

const hasDetector = () => 'BarcodeDetector' in globalThis
const load = () => import('./barcode')
const reason = 'This browser reads no codes.'

export const scanner: Scanner = {
  get available() {
    return hasDetector()
  },
  get reason() {
    return hasDetector() ? undefined : reason
  },
  async open(element, options) {
    if (!hasDetector()) throw unsupported(reason)
    return (await load()).openScanView(element, options)
  },
  async readImage(path, formats) {
    if (!hasDetector()) throw unsupported(reason)
    return (await load()).readImage(path, formats)
  },
}
