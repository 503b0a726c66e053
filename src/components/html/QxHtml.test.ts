// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { phone } from '@/phone'
import QxHtml from './QxHtml.vue'
import { splitVideos } from './split-videos'

// The library needs a real browser; what it lets through is tested there.
vi.mock('./safe-html', () => ({
  // Gives a fragment as the real function does, but keeps every element, so these tests show only
  // what the component does with the nodes.
  safeHtml: (html: string) => document.createRange().createContextualFragment(html),
}))

/**
 * The line breaks around the video element belong to the pattern that finds the block; without
 * them it would stay part of the text.
 */
const video = (name: string) =>
  `<div data-w-e-type="video" data-w-e-is-void>\n<video poster="" controls="true"><source src="https://a.b/${name}.mp4" type="video/mp4"/></video>\n</div>`

test('videos of the editor stand between the texts', () => {
  expect(splitVideos(`<p>1</p>${video('x')}<p>2</p>${video('y')}<p>3</p>`)).toEqual([
    { html: '<p>1</p>' },
    { video: 'https://a.b/x.mp4' },
    { html: '<p>2</p>' },
    { video: 'https://a.b/y.mp4' },
    { html: '<p>3</p>' },
  ])
})

test('links open in the browser, pictures in the preview', async () => {
  const open = vi.spyOn(phone.apps, 'openBrowser').mockResolvedValue()
  const preview = vi.spyOn(phone.media, 'preview').mockResolvedValue()
  const html = mount(QxHtml, {
    props: {
      nodes:
        '<a href="https://a.b/"><b>a</b></a><img src="https://a.b/c.png"><map><area href="https://a.b/d"></map>',
    },
  })
  // The tap lands on the bold text inside the link, so the address has to be found from an inner
  // element outwards.
  await html.find('b').trigger('click')
  await html.find('img').trigger('click')
  // Built by hand, because the test must ask the event afterwards whether the page's own
  // navigation was stopped.
  const tap = new MouseEvent('click', { bubbles: true, cancelable: true })
  html.find('area').element.dispatchEvent(tap)
  expect(tap.defaultPrevented).toBe(true)
  expect(open.mock.calls).toEqual([['https://a.b/'], ['https://a.b/d']])
  expect(preview).toHaveBeenCalledWith(['https://a.b/c.png'])
})
