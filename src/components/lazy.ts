import { defineAsyncComponent, h, shallowRef, type Component } from 'vue'
import { tellScriptLost } from '@/app/startup/script-lost'
import LoadFailed from './empty/LoadFailed.vue'

/** A component whose script comes when it is first shown. Where it was lost on the way, the user can try again. */
export function lazyComponent<T extends Component>(load: () => Promise<{ default: T }>): T {
  const again = shallowRef<() => void>()
  const onRetry = () => {
    again.value?.()
    again.value = undefined
  }
  return defineAsyncComponent({
    loader: load as never,
    delay: 0,
    onError(_error, retry, _fail, attempts) {
      again.value = retry
      if (attempts > 1) void tellScriptLost()
    },
    loadingComponent: () => again.value && h(LoadFailed, { onRetry }),
  }) as T
}
