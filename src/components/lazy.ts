import { defineAsyncComponent, h, type Component } from 'vue'
import LoadFailed from './empty/LoadFailed.vue'

/** A component whose script comes when it is first shown, also where the network was away for a moment. */
export const lazyComponent = <T extends Component>(load: () => Promise<{ default: T }>): T =>
  defineAsyncComponent({
    loader: load as never,
    delay: 0,
    onError: (_, retry, fail, attempts) => (attempts < 3 ? setTimeout(retry, 1000 * attempts) : fail()),
    // The browser remembers that a script was lost: only a new start asks for it again.
    errorComponent: () => h(LoadFailed, { onRetry: () => location.reload() }),
  }) as T
