// @vitest-environment happy-dom
import { mount, type VueWrapper } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import QxDobuleSlider from './QxDobuleSlider.vue'
import QxSlider from './QxSlider.vue'
import { stepped } from './track'

setActivePinia(createPinia())
// A track 200 px wide that begins 100 px from the left.
beforeEach(
  () =>
    void vi
      .spyOn(HTMLElement.prototype, 'getBoundingClientRect')
      .mockReturnValue({ left: 100, width: 200 } as DOMRect),
)
/**
 * The inverse of percentAt for the track above: 37.4 per cent becomes 174.8 px.
 */
const at = (percent: number) => ({ clientX: 100 + percent * 2 })
const thumb = (slider: VueWrapper, place = 0) => slider.findAll('[role=slider]')[place]!

test('the last of seven steps is the end of the track', () => {
  // 99 is nearest to the seventh step, whose product is rounded to exactly 100. In the next case
  // 37.4 is raised to the minimum of 40 before the steps are counted.
  expect(stepped(99, { min: 0, max: 100, step: 100 / 7 })).toBe(100)
  expect(stepped(37.4, { min: 40, max: 100, step: 1 })).toBe(40)
})

test('a slider tells its value on every move and follows its owner at rest only', async () => {
  const slider = mount(QxSlider, { props: { value: 10 } })
  await slider.trigger('click', at(37.4))
  await thumb(slider).trigger('pointerdown')
  await thumb(slider).trigger('pointermove', at(50))
  // The owner's 5 arrives during the drag and is ignored: no 5 appears among the events.
  await slider.setProps({ value: 5 })
  // The finger is released beyond the track, and the value is held at 100.
  await thumb(slider).trigger('pointerup', at(130))
  await slider.setProps({ value: 20 })
  // The first event comes from mounting. The flag is true only for the 20 that the owner sets at
  // rest.
  expect(slider.emitted('end')).toEqual([
    [10, false],
    [37, false],
    [50, false],
    [100, false],
    [100, false],
    [20, true],
  ])
  expect(slider.emitted('start')).toHaveLength(1)

  // Neither tap nor drag adds to the six events while disabled.
  await slider.setProps({ disabled: true })
  await slider.trigger('click', at(60))
  await thumb(slider).trigger('pointerdown')
  await thumb(slider).trigger('pointermove', at(70))
  expect(slider.emitted('end')).toHaveLength(6)
})

test('thumbs that pass each other exchange their names; at an end the free one is on top', async () => {
  const range = mount(QxDobuleSlider, { props: { value: [20, 60], step: 10 } })
  const drag = async (place: number, percent: number) => {
    await thumb(range, place).trigger('pointerdown')
    await thumb(range, place).trigger('pointermove', at(percent))
    await thumb(range, place).trigger('pointerup')
  }
  // 83 snaps to 80 and passes the other thumb at 60, so 60 becomes the left value.
  await drag(0, 83)
  // After the exchange thumb 0 is the left one again, at 60. Moved to 100 it passes 80, which
  // leaves 80 and 100.
  await drag(0, 100)
  expect(range.emitted('end')).toEqual([
    [{ leftWidth: 60, rightWidth: 80 }],
    [{ leftWidth: 80, rightWidth: 100 }],
  ])
  // Now both thumbs lie at 100, and only the left one can still move away, so it must be on top.
  // With both at 0 it is the right one.
  await drag(0, 100)
  const layer = (place: number) => Number((thumb(range, place).element as HTMLElement).style.zIndex)
  expect(layer(0)).toBeGreaterThan(layer(1))
  await range.setProps({ value: [0, 0] })
  expect(layer(1)).toBeGreaterThan(layer(0))
  await thumb(range, 1).trigger('keydown', { key: 'ArrowRight' })
  expect(range.emitted('end')!.at(-1)).toEqual([{ leftWidth: 0, rightWidth: 10 }])
})
