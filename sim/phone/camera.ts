import jsQR from 'jsqr'
import { renderSVG } from 'uqr'
import { inverterSNs, meterSNs } from '@/demo/world'
import type { ScanResult } from '@/phone'

/** Labels on what stands around the user; a tap holds one before the camera. */
const labels = [
  ['Inverter of Plant01', inverterSNs.ONE],
  ['New inverter', 'INV6000000000000A1'],
  ['WiFi module', 'WIFI00000000000001'],
  ['Meter', meterSNs.ONE],
] as const

/** Fills the camera's picture; gives what empties it. */
export function showLabels(view: HTMLElement, onCode: (text: string) => void): () => void {
  const room = document.createElement('div')
  // Within the frame of the scanning page, and above it.
  room.style.cssText =
    'position:absolute;z-index:1;inset:calc(50% - 212px) 0 auto;display:grid;gap:4px;justify-content:center'
  for (const [name, code] of labels) {
    const label = document.createElement('button')
    label.style.cssText =
      'display:flex;gap:8px;align-items:center;width:240px;padding:4px;border-radius:4px;background:#fff;color:#222;font:12px sans-serif;text-align:start'
    const picture = new Image(40, 40)
    picture.src = `data:image/svg+xml,${encodeURIComponent(renderSVG(code, { border: 0 }))}`
    picture.alt = ''
    const text = document.createElement('span')
    text.innerText = `${name}\n${code}`
    label.append(picture, text)
    label.onclick = () => onCode(code)
    room.append(label)
  }
  view.append(room)
  return () => room.remove()
}

/** Computers' browsers mostly read no codes. */
export async function readCode(picture: Uint8Array): Promise<ScanResult | undefined> {
  const image = await createImageBitmap(new Blob([picture as BlobPart]))
  const { width, height } = image
  const context = new OffscreenCanvas(width, height).getContext('2d')!
  context.drawImage(image, 0, 0)
  const code = jsQR(context.getImageData(0, 0, width, height).data, width, height)
  return code ? { text: code.data, format: 'qr_code' } : undefined
}
