import { ref } from 'vue'
import { thisUser } from '@/core/session/users-store'
import { phone } from '@/phone'

/** Keys of the phone's storage, one a kind of search. */
const KEYS = ['warningList', 'deviceDataSearchHistory'] as const

/** More than fit on a screen help nobody. */
export const lastWords = (words: readonly string[]): string[] => words.slice(0, 20)

/** For the end of an account: the next one's user must not read them. */
export const forgetSearchWords = (): void => KEYS.forEach((key) => phone.storage.remove(key))

/** Words that found something, the newest first. */
export function useSearchWords(
  key: (typeof KEYS)[number],
  /** A word that is used again stays where it is. */
  inPlace = false,
) {
  const read = () => {
    const words = phone.storage.get<unknown>(key)
    return lastWords(Array.isArray(words) ? words.map(String) : [])
  }
  const words = ref(read())
  const isSameUser = thisUser()

  return {
    words,
    read: () => void (words.value = read()),
    remember(word: string): void {
      const known = read()
      // What was found late is none of the next user's words.
      if (!isSameUser()) return
      if (!word || (inPlace && known.includes(word))) return
      words.value = lastWords([word, ...known.filter((one) => one !== word)])
      phone.storage.set(key, words.value)
    },
    clear(): void {
      words.value = []
      phone.storage.remove(key)
    },
  }
}
