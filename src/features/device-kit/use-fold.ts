import { computed, ref } from 'vue'

/** Long lists show their first rows until they are unfolded. */
export function useFold<Row>(rows: () => readonly Row[], first = 4) {
  const open = ref(false)
  return {
    open,
    shown: computed(() => (open.value ? rows() : rows().slice(0, first))),
    folds: computed(() => rows().length > first),
  }
}
