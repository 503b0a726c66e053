import { ref } from 'vue'
import { phone } from '@/phone'

/** Words that found something, the newest first. */
export function useSearchWords(
  /** Of the phone's storage. */
  key: string,
  /** A word that is used again stays where it is. */
  inPlace = false,
) {
  const read = () => {
    const words = phone.storage.get<unknown>(key)
    return Array.isArray(words) ? words.map(String) : []
  }
  const words = ref(read())

  return {
    words,
    read: () => void (words.value = read()),
    remember(word: string): void {
      const known = read()
      if (!word || (inPlace && known.includes(word))) return
      words.value = [word, ...known.filter((one) => one !== word)]
      phone.storage.set(key, words.value)
    },
    clear(): void {
      words.value = []
      phone.storage.remove(key)
    },
  }
}
