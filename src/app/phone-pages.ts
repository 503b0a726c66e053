/*
 * Fills two slots of `phonePages`, for picking a place and for previewing images. The first asks a
 * page of the app and waits for its answer; the second loads its viewer on demand and ties it to
 * the page on top.
 */
import { tellScriptLost } from '@/app/startup/script-lost'
import { navigator } from '@/core/navigation/router'
import { phonePages, PhoneError, type Point } from '@/phone'
import { frameElement } from '@/runtime'

/** Pages of the app that stand in for what a phone's system has and a browser has not. */
export function installPhonePages(): void {
  phonePages.pickPlace = async (start) => {
    const point = await navigator.ask('GoogleMapWrapPage', { pointOnly: 'true', ...start })
    if (!point) throw new PhoneError('cancelled', 'Nothing was picked.')
    // Just the coordinates go back, whatever else the answer carries.
    const { latitude, longitude } = point as Point
    return { latitude, longitude }
  }

  phonePages.previewImages = async (images, current) => {
    // When loading fails, the user is told and `loaded` is undefined, so the preview ends without
    // an error.
    const loaded = await Promise.all([
      import('vant/es/image-preview'),
      import('vant/es/image-preview/style'),
    ]).catch(tellScriptLost)
    if (!loaded) return
    const [{ showImagePreview }] = loaded
    // Going back closes the pictures first.
    const layers = navigator.top()?.layers ?? []
    const close = () => preview?.close()
    // One signal takes the key listener away again when the viewer closes.
    const closed = new AbortController()
    const closeByKey = ({ key }: KeyboardEvent) => key === 'Escape' && close()
    document.addEventListener('keydown', closeByKey, { signal: closed.signal })
    const preview = showImagePreview({
      images,
      startPosition: current,
      teleport: frameElement.value,
      closeOnPopstate: false,
      onClose() {
        closed.abort()
        // Without this the page would keep a layer for a viewer that is gone.
        layers.splice(layers.indexOf(close), 1)
      },
    })
    layers.push(close)
  }
}
