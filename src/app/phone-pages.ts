import { pageEvents } from '@/core/events'
import { navigator, router } from '@/core/navigation/router'
import { phonePages, PhoneError, type Point } from '@/phone'
import { frameElement } from '@/runtime'

declare module '@/core/events' {
  interface PageEvents {
    /** Sent when the map closes; nothing when the user went back. */
    'point-picked': [Point | undefined]
  }
}

const cancelled = () => new PhoneError('cancelled', 'Nothing was picked.')

/** Pages of the app that stand in for what a phone's system has and a browser has not. */
export function installPhonePages(): void {
  phonePages.pickPlace = (start) =>
    new Promise((resolve, reject) => {
      const stop = pageEvents.once('point-picked', (point) => (point ? resolve(point) : reject(cancelled())))
      void router.open('GoogleMapWrapPage', { pointOnly: 'true', ...start }).then((result) => {
        if (result === 'done') return
        stop()
        reject(cancelled())
      })
    })

  phonePages.previewImages = async (images, current) => {
    const [{ showImagePreview }] = await Promise.all([
      import('vant/es/image-preview'),
      import('vant/es/image-preview/style'),
    ])
    // Going back closes the pictures first.
    const layers = navigator.top()?.layers ?? []
    const close = () => preview?.close()
    const preview = showImagePreview({
      images,
      startPosition: current,
      teleport: frameElement.value,
      closeOnPopstate: false,
      onClose: () => void layers.splice(layers.indexOf(close), 1),
    })
    layers.push(close)
  }
}
