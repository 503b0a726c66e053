import { computed, ref, type Ref } from 'vue'

interface Notices {
  config: Readonly<Ref<{ enabledNotify?: boolean } | undefined>>
  save: (change: { enabledNotify: boolean }, operation: string) => Promise<boolean>
}

/** The switch over all notices of a kind. It stands where the user has put it until the cloud has answered. */
export function useEnabled({ config, save }: Notices, operation: string) {
  const wanted = ref<boolean>()

  return {
    enabled: computed(() => wanted.value ?? Boolean(config.value?.enabledNotify)),
    async setEnabled(enabledNotify: boolean): Promise<void> {
      wanted.value = enabledNotify
      await save({ enabledNotify }, operation)
      wanted.value = undefined
    },
  }
}
