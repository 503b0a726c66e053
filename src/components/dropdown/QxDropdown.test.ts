// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { defineComponent, reactive } from 'vue'
import { expect, test } from 'vitest'
import QxDropdown from './QxDropdown.vue'
import QxDropdownItem from './QxDropdownItem.vue'

setActivePinia(createPinia())

test('opens one panel at a time and closes on a choice', async () => {
  // The status is a text while the option values are numbers: "2" must still mark the option with
  // value 2, and a choice then writes back the number 1.
  const state = reactive({ status: '2', title: 'Status', events: [] as string[], shown: true })
  const menu = mount(
    defineComponent({
      components: { QxDropdown, QxDropdownItem },
      setup: () => ({
        state,
        tell: (event: string) => state.events.push(event),
        options: [
          { label: 'Normal', value: 1 },
          { label: 'Fault', value: 2 },
        ],
      }),
      template: `
        <QxDropdown menu-screen-items-count="0" @open="tell('open ' + $event)" @close="tell('close ' + $event)"
          @special-click="tell('special')">
          <QxDropdownItem v-model="state.status" :menu-id="0" :title="state.title" :options="options"
            @change="tell('change ' + $event)" />
          <QxDropdownItem v-if="state.shown" :menu-id="1" title="Region"><b>Regions</b></QxDropdownItem>
          <QxDropdownItem :menu-id="2" title="Sort" disabled />
          <QxDropdownItem :menu-id="3" title="Filter" :show-menu-icon="false" />
        </QxDropdown>`,
    }),
  )
  await flushPromises()
  // Asked anew each time, because entries leave the menu later in the test.
  const titles = () => menu.findAll('.qx-dropdown__title')
  const tap = async (place: number) => {
    await titles()[place]!.trigger('click')
    await flushPromises()
  }
  const panel = () => menu.find('.qx-dropdown__panel')

  // The first panel stands open from the start, and no open event is told for it.
  expect(panel().find('[aria-selected=true]').text()).toBe('Fault')
  await tap(1)
  expect(panel().text()).toBe('Regions')
  await tap(0)
  // The disabled entry tells nothing. The one after it has no panel and tells only "special", so
  // the first panel stays open through both taps.
  await tap(2)
  await tap(3)
  expect(titles()[0]!.attributes('aria-expanded')).toBe('true')
  await panel().findAll('[role=option]')[0]!.trigger('click')
  expect(state.status).toBe(1)
  menu.findComponent(QxDropdown).vm.close()
  // A choice tells of the closing before the change. The call to close comes when no panel is open
  // any more and still tells an event, with 99999 in place of a menu id.
  expect(state.events).toEqual(['open 1', 'open 0', 'special', 'close 0', 'change 1', 'close 99999'])

  state.title = 'Normal'
  // Takes an entry out of the middle: the others must keep their order, and the new title must
  // reach the bar.
  state.shown = false
  await flushPromises()
  expect(titles().map((title) => title.text())).toEqual(['Normal', 'Sort', 'Filter0'])
})
