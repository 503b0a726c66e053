import { createPinia, defineStore, setActivePinia } from 'pinia'
import { createApp, ref } from 'vue'
import { expect, it } from 'vitest'
import { persistence } from './persistence'

const useList = defineStore(
  'list',
  () => ({ plants: ref<string[]>([]), sort: ref({ by: 'name' }), page: ref(1) }),
  { persist: true },
)

it.each([
  ['a whole record', '{"plants":["Roof"],"sort":{"by":"power"},"page":3}', [['Roof'], { by: 'power' }, 3]],
  ['a record cut short', '{"plants":["Roof"],"so', [[], { by: 'name' }, 1]],
  ['a list that lost entries', '{"plants":[null,"Roof",null]}', [['Roof'], { by: 'name' }, 1]],
  ['fields of another kind', '{"plants":null,"sort":[1],"page":3}', [[], { by: 'name' }, 3]],
  ['no record at all', 'null', [[], { by: 'name' }, 1]],
])('restores %s', (_what, text, expected) => {
  const entries = new Map([['list', text]])
  const pinia = createPinia().use(
    persistence({
      getItem: (key) => entries.get(key) ?? null,
      setItem: (key, value) => void entries.set(key, value),
      removeItem: (key) => void entries.delete(key),
    }),
  )
  createApp({}).use(pinia)
  setActivePinia(pinia)
  const { plants, sort, page } = useList()
  expect([plants, sort, page]).toEqual(expected)
})
