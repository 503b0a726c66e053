/*
 * Checks how a refused permission is explained on each system, and when the media picker or a call
 * may go ahead regardless. Android dialogs open through a delayed flag, so the tests move a fake
 * clock up to its limit. The iOS explanations land in the shared `dialogs` list, while HarmonyOS
 * leaves its trace in the log of the simulated phone.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { PermissionType } from '@/core/enums'
import { MediaRefusal, PermissionAnswer } from '@/phone'
import { dialogs } from '@/runtime/overlays'
// oxlint-disable-next-line no-restricted-imports -- tests run on a simulated phone
import { startSimPhone } from '@sim/phone'
import { usePhoneCall, useUploadPermission } from './permission-dialogs'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  vi.useRealTimers()
  // `dialogs` is shared with the overlays module, so it is emptied in place rather than replaced.
  dialogs.splice(0)
})

// Only a camera refused for good keeps the picker shut. A refusal for this time lets it open, and
// the album opens whatever the answer.
test.each([
  [PermissionType.CAMERA, PermissionAnswer.REFUSED_FOR_GOOD, false],
  [PermissionType.CAMERA, PermissionAnswer.REFUSED, true],
  [PermissionType.ALBUM, PermissionAnswer.REFUSED_FOR_GOOD, true],
])('Android, %s answered %i: the picker opens: %s', async (type, answer, opens) => {
  // Album and camera ask for different Android permissions. Both get the same answer, so a row
  // need not say which one is asked.
  const permissions = {
    'android.permission.CAMERA': answer,
    'android.permission.WRITE_EXTERNAL_STORAGE': answer,
  }
  await startSimPhone({ system: 'android', permissions })
  const upload = useUploadPermission()
  expect(await upload.openAndroidPermissionSettingDialog(type)).toBe(opens)
  // The dialog waits 2000 ms: at 1999 it must be hidden, and one more millisecond shows it if the
  // picker was kept shut.
  vi.advanceTimersByTime(1999)
  expect(upload.permissionDialogVisible.value).toBe(false)
  vi.advanceTimersByTime(1)
  expect(upload.permissionDialogVisible.value).toBe(!opens)
  expect(upload.permissionType.value).toBe(type)
})

test('HarmonyOS: a refusal leads to the settings, and only a permission held before counts', async () => {
  const permissions = { 'ohos.permission.READ_MEDIA': PermissionAnswer.REFUSED }
  const { sim } = await startSimPhone({ system: 'harmony', permissions })
  const { openHarmonyOsPermissionSetting } = useUploadPermission()
  // The result tells whether the permission was held before the question. The first call is
  // therefore false although the user grants it, and the second is true. Only the refused album
  // reaches the settings log.
  expect(await openHarmonyOsPermissionSetting(PermissionType.CAMERA)).toBe(false)
  expect(await openHarmonyOsPermissionSetting(PermissionType.CAMERA)).toBe(true)
  expect(await openHarmonyOsPermissionSetting(PermissionType.ALBUM)).toBe(false)
  expect(sim.log).toEqual(['permission ohos.permission.READ_MEDIA'])
})

test('iOS: a refused camera or microphone is explained, a refused album is not', async () => {
  await startSimPhone({ system: 'ios' })
  const { openIosPermissionSetting } = useUploadPermission()
  // The album code must win: the message alone would open the camera dialog.
  await openIosPermissionSetting({ code: MediaRefusal.ALBUM, message: MediaRefusal.CAMERA_FOR_IMAGE })
  await openIosPermissionSetting({ message: 'disk full' })
  expect(dialogs).toHaveLength(0)
  // Not awaited, because each call waits for an answer to its dialog and none comes here. The
  // dialogs are in the list at once, since nothing is awaited before they open.
  void openIosPermissionSetting({ message: MediaRefusal.MICROPHONE_FOR_VIDEO })
  void openIosPermissionSetting({ message: MediaRefusal.CAMERA_FOR_IMAGE })
  expect(dialogs.map((dialog) => dialog.kind === 'modal' && dialog.content)).toEqual([
    'solvane.app.common.layout.microphonePermissionTips',
    'solvane.app.common.layout.cameraPermissionTips',
  ])
})

test('a call starts at once; the dialog comes later, and not on a page that has gone', async () => {
  const permissions = { 'android.permission.CALL_PHONE': PermissionAnswer.REFUSED }
  const { sim } = await startSimPhone({ system: 'android', permissions })
  const page = effectScope()
  const staying = usePhoneCall()
  // Running inside a scope ties the timer to this page. `staying` is created outside any scope, so
  // nothing cancels its timer.
  const left = page.run(usePhoneCall)!
  staying.makePhoneCall('')
  staying.makePhoneCall('400-1')
  left.makePhoneCall('400-2')
  // Checked before anything is awaited: the call does not wait for the permission's answer, and
  // the empty number has left no entry.
  expect(sim.log).toEqual(['call 400-1', 'call 400-2'])
  await vi.advanceTimersByTimeAsync(1000)
  // The page goes halfway through the 2000 ms, after its timer has started, so this covers
  // clearing a running timer.
  page.stop()
  await vi.advanceTimersByTimeAsync(1000)
  expect(staying.noCallPermissionVisible.value).toBe(true)
  expect(left.noCallPermissionVisible.value).toBe(false)
})
