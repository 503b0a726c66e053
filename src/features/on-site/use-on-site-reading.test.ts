// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { defineComponent } from 'vue'
import { expect, test, vi } from 'vitest'
import { LinkCancelled } from '@/on-site/errors'
import { createNavigator, navigatorKey } from '@/runtime'
import { pageKey } from '@/runtime/page'
import { useOnSiteReading } from './use-on-site-reading'

vi.mock('./need-tables', () => ({ needTables: async () => undefined }))

test.each([
  ['fails', (_: unknown, reject: (error: Error) => void) => reject(new LinkCancelled())],
  ['gives what little came', (resolve: (value: string) => void) => resolve('')],
])('a question that the next page has cut off, and that then %s, is asked again', async (_, cutOff) => {
  setActivePinia(createPinia())
  const routes = { Device: { path: 'device' }, Setting: { path: 'setting' } }
  const navigator = createNavigator({ routes, load: async () => ({}) })
  await navigator.push('Device')
  const answers: ((value: string) => void)[] = []
  let reading!: ReturnType<typeof useOnSiteReading<string>>
  const Device = defineComponent(() => {
    reading = useOnSiteReading(
      (signal) =>
        new Promise<string>((resolve, reject) => {
          answers.push(resolve)
          signal.addEventListener('abort', () => cutOff(resolve, reject))
        }),
    )
    return () => null
  })
  const provide = { [pageKey as symbol]: navigator.top(), [navigatorKey as symbol]: navigator }
  mount(Device, { global: { provide } })
  await vi.waitFor(() => expect(answers).toHaveLength(1))
  const pulled = reading.reload()
  await vi.waitFor(() => expect(answers).toHaveLength(2))

  await navigator.push('Setting')
  await new Promise((resolve) => setTimeout(resolve))
  expect([reading.state.value, reading.problem.value]).toEqual(['loading', ''])
  await navigator.back()
  await vi.waitFor(() => expect(answers).toHaveLength(3))
  await pulled
  answers[2]!('43 kW')
  await vi.waitFor(() => expect(reading.state.value).toBe('loaded'))
  expect(reading.data.value).toBe('43 kW')

  // What was being set when the user went on has its end now.
  await navigator.push('Setting')
  void reading.reload()
  await new Promise((resolve) => setTimeout(resolve))
  expect(answers).toHaveLength(3)
  await navigator.back()
  await vi.waitFor(() => expect(answers).toHaveLength(4))
})
