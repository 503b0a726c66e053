// @vitest-environment happy-dom
import { expect, it } from 'vitest'
import page from './index.html?raw'

const ids = { GOOGLE_PLAY_ID: 'play.id', APP_STORE_ID: 'id42', APP_GALLERY_ID: 'C1', PACKAGE_NAME: 'com.app' }

/** The page as a browser shows it, and where its button leads. */
function visit(userAgent: string, language = 'en-US') {
  // The raw import skips the build step that fills in these placeholders, so it is done here:
  // `%VITE_GOOGLE_PLAY_ID%` becomes `play.id`.
  const filled = page.replace(/%VITE_(\w+)%/g, (_, name: keyof typeof ids) => ids[name])
  const [, attributes, body] = /<body([^>]*)>([\s\S]*)<\/body>/.exec(filled)!
  document.body.innerHTML = body!
  // `innerHTML` sets only what is inside the body, so the attributes of the tag itself are copied
  // one by one.
  for (const [, name, value] of attributes!.matchAll(/([\w-]+)="([^"]*)"/g))
    document.body.setAttribute(name!, value!)
  const location = { href: '' }
  // Scripts set through `innerHTML` don't run. The text is run as a function whose parameters
  // shadow the globals `navigator` and `location`, so each visit has its own user agent and a
  // click writes to a plain object instead of leaving the page.
  const [, script] = /<script>([\s\S]*)<\/script>/.exec(filled)!
  // eslint-disable-next-line no-new-func, typescript/no-implied-eval -- the page's own script
  new Function('navigator', 'location', script!)({ userAgent, language }, location)
  const find = (id: string) => document.getElementById(id)!
  find('install').click()
  return {
    store: location.href,
    hint: !find('hint').hidden,
    label: find('label').textContent,
    badge: !find('badge').hasAttribute('hidden'),
  }
}

const iPhone = 'Mozilla/5.0 (iPhone; CPU iPhone OS 17_0 like Mac OS X)'
const android = 'Mozilla/5.0 (Linux; Android 14; Pixel 8)'

// The Huawei phone also says Android, so its own name has to win over the general one. Windows has
// no store: the address stays empty and the badge hidden.
it.each([
  [android, 'https://play.google.com/store/apps/details?id=play.id'],
  ['Mozilla/5.0 (Linux; Android 10; HUAWEI P40)', 'https://appgallery.huawei.com/app/C1'],
  ['Mozilla/5.0 (Phone; OpenHarmony 5.0)', 'https://appgallery.huawei.com/app/detail?id=com.app'],
  [iPhone, 'https://apps.apple.com/us/app/id42'],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)', 'https://apps.apple.com/us/app/id42'],
  ['Mozilla/5.0 (Windows NT 10.0)', ''],
])('leads %s to its store', (agent, store) => {
  expect(visit(agent)).toMatchObject({ store, badge: store !== '', hint: false })
})

// The major version must be compared as a number: on the iPhone 6 gets the hint, while 8 and 10
// don't. `MQQBrowser/` contains `QQ` but must not be taken for the `QQ/` app.
it.each([
  [`${android} MicroMessenger/8.0.49`, true],
  [`${iPhone} MicroMessenger/8.0.49`, false],
  [`${iPhone} MicroMessenger/6.0.1`, true],
  [`${iPhone} MicroMessenger/10.0.1`, false],
  [`${android} QQ/9.0.1`, true],
  [`${android} MQQBrowser/13.2`, false],
  [`${iPhone} Weibo (iPhone14)`, true],
])('knows whether %s can open a store', (agent, hint) => {
  expect(visit(agent).hint).toBe(hint)
})

it('speaks the language of the browser, or English', () => {
  // The region counts for Chinese, where `zh-CN` and `zh-HK` get different labels, while `de-AT`
  // simply gets the German one.
  const labels = ['de-AT', 'zh-CN', 'zh-HK', 'zh', 'fr-FR', 'pl-PL'].map(
    (language) => visit(android, language).label,
  )
  expect(labels).toEqual(['Installieren', '安装', '安裝', 'Installation', 'Installer', 'Installation'])
})
