// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { phone } from '@/phone'
import QxHtml from './QxHtml.vue'
import { safeHtml } from './safe-html'
import { splitVideos } from './split-videos'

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

test.each([
  ['<p style="color:red" onclick="x()">a</p>', '<p style="color:red">a</p>'],
  ['<IMG SRC="https://a.b/c.png" onerror="x()">', '<img src="https://a.b/c.png">'],
  ['<a href=" java\tscript:x()">a</a>', '<a>a</a>'],
  ['<a href="https://a.b/">a</a>', '<a href="https://a.b/">a</a>'],
  [
    '<img src="data:text/html,x"><img src="data:image/png;base64,AA">',
    '<img><img src="data:image/png;base64,AA">',
  ],
  ['a<script>x()</script><iframe srcdoc="b"></iframe><svg><a href="javascript:x()">b</a></svg>', 'a'],
  ['<custom-tag onclick="x()"><b onclick="x()">a</b></custom-tag>', '<b>a</b>'],
])('%s becomes harmless', (html, expected) => {
  const box = document.createElement('div')
  box.append(safeHtml(html))
  expect(box.innerHTML).toBe(expected)
})

test('links open in the browser, pictures in the preview', async () => {
  const open = vi.spyOn(phone.apps, 'openBrowser').mockResolvedValue()
  const preview = vi.spyOn(phone.media, 'preview').mockResolvedValue()
  const html = mount(QxHtml, {
    props: { nodes: '<a href="https://a.b/"><b>a</b></a><img src="https://a.b/c.png">' },
  })
  await html.find('b').trigger('click')
  await html.find('img').trigger('click')
  expect(open).toHaveBeenCalledWith('https://a.b/')
  expect(preview).toHaveBeenCalledWith(['https://a.b/c.png'])
})
