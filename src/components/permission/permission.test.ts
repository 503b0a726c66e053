// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { PermissionType } from '@/core/enums'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import QxDialog from '../dialog/QxDialog.vue'
import PermissionSettingDialog from './PermissionSettingDialog.vue'

/**
 * All tests share this phone and its log, so the log has to be emptied before each of them.
 */
const { sim } = await startSimPhone({ system: 'android' })
beforeEach(() => {
  setActivePinia(createPinia())
  ;(sim.log as string[]).length = 0
})

// The last column is the expected log entry; undefined means that no settings open and the owner
// gets an event instead. Leaving useDefaultFunction undefined acts like true.
test.each([
  [PermissionType.SYSTEM_LOCATION, true, 'settings android.settings.LOCATION_SOURCE_SETTINGS'],
  [
    PermissionType.CAMERA,
    undefined,
    'settings android.settings.APPLICATION_DETAILS_SETTINGS package:com.kestrane.solvane',
  ],
  [PermissionType.CAMERA, false, undefined],
])('confirming %s, own function %s', (permissionType, useDefaultFunction, settings) => {
  // Shallow mounting puts a stub in place of the inner dialog, so the test emits its confirm event
  // by hand.
  const dialog = mount(PermissionSettingDialog, {
    props: { visible: true, permissionType, useDefaultFunction, content: 'Own words' },
    shallow: true,
  })
  const shown = dialog.getComponent(QxDialog)
  expect(shown.props('content')).toBe('Own words')
  shown.vm.$emit('confirm')
  expect(sim.log).toEqual(settings ? [settings] : [])
  // Exactly one of the two happens: the settings open, or the owner is told.
  expect(dialog.emitted('open-permission-setting')?.length ?? 0).toBe(settings ? 0 : 1)
  expect(dialog.emitted('update:visible')).toEqual([[false]])
})
