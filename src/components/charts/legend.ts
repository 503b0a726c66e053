import { computed, ref, watch } from 'vue'

/**
 * Which curves are shown. The flags go by position, so that a host which hands them back keeps a curve hidden when the date and
 * with it the units change.
 */
export function useLegend(
  props: { legendStatus: boolean[]; legendClick?: boolean },
  count: () => number,
  changed: (status: boolean[]) => void,
) {
  const status = ref<boolean[]>([])
  watch(
    () => props.legendStatus,
    (list) => (status.value = list),
    { immediate: true },
  )
  const shown = computed(() => Array.from({ length: count() }, (_, index) => status.value[index] ?? true))

  function toggle(tapped: number): void {
    if (!props.legendClick) return
    status.value = shown.value.map((flag, index) => (index === tapped ? !flag : flag))
    changed([...status.value])
  }
  return { shown, toggle }
}
