// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { defineComponent, nextTick, ref } from 'vue'
import { expect, test } from 'vitest'
import { applyDarkTheme, applyLightTheme } from '@/core/theme/theme'
import QxCheckbox from './checkbox/QxCheckbox.vue'
import QxCollapse from './collapse/QxCollapse.vue'
import QxCollapseItem from './collapse/QxCollapseItem.vue'
import QxEmpty from './empty/QxEmpty.vue'
import QxIcon from './icons/QxIcon.vue'
import QxMeasureWordSegmentation from './measure/QxMeasureWordSegmentation.vue'
import QxRadio from './radio/QxRadio.vue'
import QxRadioGroup from './radio/QxRadioGroup.vue'
import QxSwitch from './switch/QxSwitch.vue'
import { rpxStyle } from './rpx-style'
import QxText from './text/QxText.vue'

// One for all: the theme holds on to its store.
setActivePinia(createPinia())

// Each number with rpx turns into a calc on the --rpx variable, negatives and fractions too; a
// bare 0, percentages and plain numbers pass untouched.
test('inline sizes in rpx survive the browser', () => {
  expect(rpxStyle({ padding: '24rpx 0 -1.5rpx', width: '50%', flex: 1 })).toEqual({
    padding: 'calc(24 * var(--rpx)) 0 calc(-1.5 * var(--rpx))',
    width: '50%',
    flex: 1,
  })
})

test('a checkbox tells of a change before the owner makes it', async () => {
  const events: string[] = []
  const box = mount(QxCheckbox, {
    props: {
      name: 'a',
      modelValue: false,
      onChange: (state) => events.push(`change ${state.value} ${state.name}`),
      onInput: (value) => events.push(`input ${value}`),
      'onUpdate:modelValue': (value) => events.push(`update ${value}`),
    },
    slots: { default: 'Label' },
  })
  await box.find('[role=checkbox]').trigger('click')
  expect(events).toEqual(['change true a', 'input true', 'update true'])
  // Nobody takes up the update here, so the box stays unchecked until setProps.
  expect(box.find('[aria-checked=true]').exists()).toBe(false)
  await box.setProps({ modelValue: true })
  expect(box.find('[aria-checked=true]').exists()).toBe(true)
})

// The numbers are changes by a tap on the box, changes by a tap on the label, and click events
// from both taps together. The text 'false' disables just as true does; labelDisabled spares the
// box.
test.each([
  [{ disabled: '' }, 1, 1, 0],
  [{ disabled: 'false' }, 0, 0, 1],
  [{ disabled: true }, 0, 0, 1],
  [{ labelDisabled: true }, 1, 0, 0],
])('checkbox with %o', async (props, byBox, byLabel, clicks) => {
  const box = mount(QxCheckbox, { props, slots: { default: 'Label' } })
  await box.find('[role=checkbox]').trigger('click')
  expect(box.emitted('change')?.length ?? 0).toBe(byBox)
  await box.find('.qx-checkbox__label').trigger('click')
  expect((box.emitted('change')?.length ?? 0) - byBox).toBe(byLabel)
  expect(box.emitted('click')?.length ?? 0).toBe(clicks)
})

test('a radio group follows its owner; a second tap is told by the group only', async () => {
  // The text '1' is not the number 1 that names the first radio, so no radio is checked at first.
  const chosen = ref<string | number>('1')
  const own: unknown[] = []
  const group = mount(
    defineComponent({
      components: { QxRadio, QxRadioGroup },
      setup: () => ({ chosen, told: (name: unknown) => own.push(name) }),
      template: `
        <QxRadioGroup v-model="chosen">
          <QxRadio :name="1" @change="told" /><QxRadio name="2" @change="told">Two</QxRadio>
          <QxRadio name="3" label-disabled>Three</QxRadio>
        </QxRadioGroup>`,
    }),
  )
  const states = () => group.findAll('[role=radio]').map((radio) => radio.attributes('aria-checked'))
  expect(states()).toEqual(['false', 'false', 'false'])
  // The first radio has no label, so the first label found is that of Two.
  await group.findAll('.qx-radio__label')[0]!.trigger('click')
  await group.findAll('[role=radio]')[1]!.trigger('click')
  expect(states()).toEqual(['false', 'true', 'false'])
  expect(own).toEqual(['2'])
  // Both taps reach the group, while the radio's own change came only with the first, which
  // altered the choice.
  expect(group.findComponent(QxRadioGroup).emitted('change')).toEqual([['2'], ['2']])
})

test('a segmented switch asks its owner, and only for another segment', async () => {
  const switchList = [
    { title: 'Chart', value: 1 },
    { title: 'List', value: 2 },
  ]
  const control = mount(QxSwitch, { props: { switchList, defaultValue: 1, itemIndex: 3 } })
  for (const segment of control.findAll('button')) await segment.trigger('click')
  // The tap on Chart, already chosen, tells nothing. itemIndex comes back as index, and
  // swithcSelectItem is the key that owners have to read, spelled as it is.
  expect(control.emitted('switchFunction')).toEqual([[{ swithcSelectItem: switchList[1], index: 3 }]])
  // Still Chart: defaultValue has not changed, and the switch does not move by itself.
  expect(control.find('[aria-checked=true]').text()).toBe('Chart')
})

test('a collapse keeps one item open, or tells of all that are', async () => {
  const accordion = ref(true)
  const changes: unknown[] = []
  const group = mount(
    defineComponent({
      components: { QxCollapse, QxCollapseItem },
      setup: () => ({ accordion, changes }),
      template: `
        <QxCollapse :accordion="accordion" @change="changes.push($event)">
          <QxCollapseItem uid="a" open /><QxCollapseItem index="b" /><QxCollapseItem uid="c" disabled />
        </QxCollapse>`,
    }),
  )
  const open = () => group.findAll('[aria-expanded]').map((head) => head.attributes('aria-expanded'))
  const heads = group.findAll('[aria-expanded]')
  await heads[1]!.trigger('click')
  await heads[2]!.trigger('click')
  await nextTick()
  // Opening b closes a, and the disabled c stays shut.
  expect(open()).toEqual(['false', 'true', 'false'])
  accordion.value = false
  await nextTick()
  await heads[0]!.trigger('click')
  await nextTick()
  expect(open()).toEqual(['true', 'true', 'false'])
  // As an accordion it tells the one name, else a list in the order of the items, not of opening:
  // b was open before a. An index serves as name where there is no uid.
  expect(changes).toEqual(['b', ['a', 'b']])
})

// The text parts are joined by bars: whole part, fraction with its point, unit. 12 has no fraction
// part, -0.5 keeps its sign on the whole part, and 0 is a figure, unlike undefined, which reads as
// two dashes.
test.each([
  ['12.50', '12|.50|kW'],
  [12, '12|kW'],
  [-0.5, '-0|.5|kW'],
  ['', '--|kW'],
  [undefined, '--|kW'],
  [0, '0|kW'],
])('a figure %o reads %s', (text, expected) => {
  const figure = mount(QxMeasureWordSegmentation, { props: { text, unit: 'kW' } })
  expect(
    figure
      .findAll('.qx-text')
      .map((part) => part.text())
      .join('|'),
  ).toBe(expected)
})

test('an empty state has its picture in either look', async () => {
  // Mounts anew on each call, so the current look counts, and gives the bare file name, or
  // undefined where no picture is drawn.
  const picture = (emptySrcIndex: string | number) => {
    const empty = mount(QxEmpty, { props: { emptySrcIndex } })
    return empty.find('img').exists() ? empty.find('img').attributes('src')!.split('/').at(-1) : undefined
  }
  applyLightTheme()
  expect([picture('4'), picture(12), picture(14)]).toEqual([
    'empty-message.svg',
    'empty-visitor.svg',
    undefined,
  ])
  applyDarkTheme()
  // Number 4 has a dark picture of its own; 12 uses the same in both looks.
  expect([picture(4), picture(12)]).toEqual(['empty-message-dark.svg', 'empty-visitor.svg'])
})

test('a fixed colour is for the light looks, what follows the theme for all', () => {
  // Gives the inline colours of an icon and of a text, in this order, for the same pair of props.
  const colors = (color?: string, dark?: string) => {
    const glyph = mount(QxIcon, { props: { name: 'plus', color, darkColor: dark } }).find('svg')
    const text = mount(QxText, { props: { label: 'A', color, darkFontColor: dark } })
    return [glyph, text].map(({ element }) => (element as HTMLElement).style.color)
  }
  const white = 'rgba(255, 255, 255, 0.84)'
  applyLightTheme()
  expect(colors('#123456', '#fff')).toEqual(['#123456', '#123456'])
  applyDarkTheme()
  // A fixed colour without a dark one gives way to the white of the dark look.
  expect(colors('#123456')).toEqual([white, white])
  expect(colors('#123456', '#fff')).toEqual(['#fff', '#fff'])
  // A variable changes with the theme by itself, so it is kept.
  expect(colors('var(--danger)')).toEqual(['var(--danger)', 'var(--danger)'])
  expect(colors()).toEqual(['', white])
})
