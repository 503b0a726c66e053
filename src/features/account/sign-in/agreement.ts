import { ref } from 'vue'

/** Whatever needs the user's consent waits until he has given it. */
export function useAgreement(given = false) {
  const agreed = ref(given)
  const asking = ref(false)
  let waiting: (() => unknown) | undefined

  return {
    agreed,
    asking,
    whenAgreed(action: () => unknown): void {
      if (agreed.value) return void action()
      waiting = action
      asking.value = true
    },
    agree(): void {
      agreed.value = true
      asking.value = false
      waiting?.()
    },
  }
}
