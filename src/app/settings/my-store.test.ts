import { createPinia, setActivePinia } from 'pinia'
import { expect, it } from 'vitest'
import { installEndpoints } from '@/core/http/endpoint'
import { useMyStore } from './my-store'

it('keeps the settings that it has when the cloud refuses', async () => {
  setActivePinia(createPinia())
  const sent: string[] = []
  let code = 10000
  installEndpoints(
    async (path) => {
      sent.push(path)
      return { code, result: { coalSave: 0.4 } } as never
    },
    () => undefined,
  )
  const my = useMyStore()
  expect(await my.getAppGeneralSetting()).toEqual({ coalSave: 0.4 })
  code = 10001
  expect(await my.getAppGeneralSetting(true)).toEqual({})
  expect(my.appGeneralSetting).toEqual({ coalSave: 0.4 })
  expect(sent.map((path) => path.split('?')[1])).toEqual(['isReset=false', 'isReset=true'])
})
