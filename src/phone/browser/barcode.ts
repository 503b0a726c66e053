/*
 * Finds bar codes and QR codes with the browser's `BarcodeDetector`, in a stored picture or in the
 * live camera. The scan view puts a video into the given element and looks at it again and again
 * until it is closed. Whoever opens it must call `close`, as that ends the looking and frees the
 * camera.
 */
import { PhoneError } from '../capability'
import type { CodeFormat, ScanResult, Scanner, ScanView } from '../scanner'
import { readFile } from './file-store'

interface BarcodeDetector {
  detect(source: ImageBitmapSource): Promise<{ rawValue: string; format: CodeFormat }[]>
}
/**
 * Declares the type only. In a browser without this class, `new BarcodeDetector` throws a
 * `ReferenceError`.
 */
declare const BarcodeDetector: new (options: { formats: CodeFormat[] }) => BarcodeDetector

const allFormats: CodeFormat[] = ['qr_code', 'code_128', 'ean_13', 'ean_8']
const LOOK_EVERY = 150

async function detect(detector: BarcodeDetector, source: ImageBitmapSource): Promise<ScanResult | undefined> {
  // Just the first code counts when several are in the picture; without one the result is
  // undefined.
  const [code] = await detector.detect(source)
  return code && { text: code.rawValue, format: code.format }
}

export async function readImage(path: string, formats = allFormats): Promise<ScanResult | undefined> {
  return detect(new BarcodeDetector({ formats }), await createImageBitmap(await readFile(path)))
}

async function openCamera(): Promise<MediaStream> {
  try {
    return await navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } })
  } catch (error) {
    const denied = error instanceof DOMException && error.name === 'NotAllowedError'
    throw new PhoneError(denied ? 'denied' : 'failed', String(error))
  }
}

export async function openScanView(
  element: HTMLElement,
  { formats = allFormats, onResult }: Parameters<Scanner['open']>[1],
): Promise<ScanView> {
  // Made before the camera is asked for, so that a failure here leaves no camera running.
  const detector = new BarcodeDetector({ formats })
  const stream = await openCamera()
  const video = document.createElement('video')
  video.muted = true
  // Without this, Safari on an iPhone plays the video full screen instead of within the element.
  video.playsInline = true
  video.srcObject = stream
  video.style.cssText = 'width:100%;height:100%;object-fit:cover'
  element.append(video)

  let closed = false
  let timer: ReturnType<typeof setTimeout> | undefined
  function close(): void {
    closed = true
    clearTimeout(timer)
    for (const track of stream.getTracks()) track.stop()
    video.remove()
  }
  async function look(): Promise<void> {
    // A frame that can't be read is no failure: the next one may be.
    const result = await detect(detector, video).catch(() => undefined)
    // `close` may have been called while the frame was being read, so a late result is dropped.
    // The same code is reported again with each look for as long as it is in view.
    if (result && !closed) onResult(result)
    // The next look is planned only when this one is over, so slow frames never pile up. `closed`
    // is asked again because `onResult` may have closed the view.
    if (!closed) timer = setTimeout(look, LOOK_EVERY)
  }

  try {
    await video.play()
  } catch (error) {
    // The page has gone before the picture came: nobody else lets go of the camera.
    close()
    throw new PhoneError('failed', String(error))
  }
  void look()

  return {
    async setTorch(on) {
      const constraint = { advanced: [{ torch: on } as MediaTrackConstraintSet] }
      const [track] = stream.getVideoTracks()
      // False means that the light was not switched, be it for want of a torch or because the
      // camera refused.
      if (!track || !('torch' in track.getCapabilities())) return false
      return track.applyConstraints(constraint).then(
        () => true,
        () => false,
      )
    },
    close,
  }
}
