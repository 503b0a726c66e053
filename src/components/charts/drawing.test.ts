// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { LineChart } from 'echarts/charts'
import { DataZoomInsideComponent, GridComponent, TooltipComponent } from 'echarts/components'
import { init, use } from 'echarts/core'
import { SVGRenderer } from 'echarts/renderers'
import { range } from 'es-toolkit'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import ChartFrame from './ChartFrame.vue'
import ChartPlot from './ChartPlot.vue'
import { chartOption, type ChartContent } from './chart-option'

setActivePinia(createPinia())
// The core of ECharts draws only what is registered here. The SVG renderer needs no canvas.
use([LineChart, DataZoomInsideComponent, GridComponent, TooltipComponent, SVGRenderer])

// The two counts lie on either side of the 500 points at which filterMode changes from "none" to
// "empty"; the tooltip has to find the right point in both modes.
test.each([24, 960])('whoever looks closer still reads the value of the time, of %i', async (count) => {
  // Each value equals the number in its category, so a tooltip that mixes up two points shows two
  // different numbers.
  const content: ChartContent = {
    categories: range(count).map((moment) => `at ${moment}, `),
    curves: [
      { label: 'Power', color: '#fff', kind: 'line', values: range(count), read: (value) => `${value} kW` },
    ],
    axes: [{ name: 'kW' }],
    interval: 'auto',
  }
  const look = { line: '', text: '', tooltip: '', font: '', animation: false, fade: () => '' }
  const plot = document.createElement('div')
  const chart = init(plot, undefined, { renderer: 'svg', width: 400, height: 300 })
  chart.setOption(chartOption(content, [true], look))
  // The tooltip opens before the zoom, so it has to be rewritten for the point that then lies
  // under the same spot. For 24 points the zoom shows 8 to 20.
  chart.dispatchAction({ type: 'showTip', x: 200, y: 150 })
  chart.dispatchAction({ type: 'dataZoom', startValue: count / 3, endValue: (count * 5) / 6 })
  // Gives the tooltip a turn of the event loop to update before its text is read.
  await new Promise((writtenAnew) => setTimeout(writtenAnew))
  expect(plot.lastElementChild?.textContent).toMatch(/^at (\d+), Power\1 kW$/)
})

test('a legend that is set anew but shows the same draws nothing again', async () => {
  const content: ChartContent = {
    categories: [],
    curves: [{ label: 'Power', color: '#fff', kind: 'line', values: [1], read: String }],
    axes: [{ name: 'kW' }],
    interval: 'auto',
  }
  const frame = mount(ChartFrame, { props: { content, shown: [true] } })
  await vi.dynamicImportSettled()
  const option = () => frame.findComponent(ChartPlot).props('option')
  const first = option()
  await frame.setProps({ shown: [] })
  // A missing flag counts as true, so [] shows the same as [true]. toBe compares identity: an
  // equal but newly built option would fail here.
  expect(option()).toBe(first)
  await frame.setProps({ shown: [false] })
  expect(option()).not.toBe(first)
})

// Zero is a value like any other; a list of nulls counts as empty just as a list without entries
// does.
test.each([
  [[null, null], true],
  [[], true],
  [[null, 0], false],
])('a chart of %j says that there are no data: %s', async (values, isEmpty) => {
  const curve = { label: 'Power', color: '#fff', kind: 'bar' as const, values, read: String }
  const content: ChartContent = { categories: ['1', '2'], curves: [curve], axes: [], interval: 'auto' }
  const frame = mount(ChartFrame, { props: { content } })
  await vi.dynamicImportSettled()
  expect(frame.find('.chart__empty').exists()).toBe(isEmpty)
})
