import { defineAsyncComponent, h, shallowRef, type Component } from 'vue'
import { tellScriptLost } from '@/app/startup/script-lost'
import { withLoading } from '@/runtime'
import LoadFailed from './empty/LoadFailed.vue'

/** A component whose script comes when it is first shown. Where it was lost on the way, the user can try again. */
export function lazyComponent<T extends Component>(load: () => Promise<{ default: T }>): T {
  const goOn = shallowRef<() => void>()
  const onRetry = () => withLoading(load).then(() => goOn.value?.(), tellScriptLost)
  return defineAsyncComponent({
    loader: load as never,
    delay: 0,
    onError: (_error, retry) => (goOn.value = retry),
    loadingComponent: () => goOn.value && h(LoadFailed, { onRetry }),
  }) as T
}
