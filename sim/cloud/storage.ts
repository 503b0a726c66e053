/*
 * Answers a path in the simulated object storage with bytes and a content type. storedFile tries
 * its sources in turn: the world's own files, firmware, language packs, then drawings and two
 * fixed pictures. The type describes the bytes and not the name, so a path that ends in .png can
 * deliver an SVG. undefined stands for a file that does not exist.
 */
import { existsSync, readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { renderSVG } from 'uqr'
import { languagePack } from '../../tools/vite/static-files'
import { firmwareFile } from './firmware-files'
import type { World } from './world'

/**
 * Resolved against this module's URL, so the working directory does not matter.
 */
const shipped = (path: string) => fileURLToPath(new URL(`../../src/static/${path}`, import.meta.url))

const avatar = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 80 80">
<rect width="80" height="80" fill="#dbe7f6"/><g fill="#5b87c0"><circle cx="40" cy="31" r="14"/>
<path d="M12 80c0-18 12-29 28-29s28 11 28 29z"/></g></svg>`

/** Pictures that the plants and devices of the demo world name. */
const pictures: Record<string, string> = {
  'service/plant/plantImg/plantstationimage-default.jpeg': 'svg/station/energy-flow/house-day.svg',
  'app/images/service/module-repurchase/stick-banner-1.png': 'svg/service/module-repurchase/stick.svg',
  'app/images/service/module-repurchase/stick-banner-2.png': 'svg/service/module-repurchase/stick.svg',
  'app/images/service/module-repurchase/stick-banner-3.png': 'svg/service/module-repurchase/stick.svg',
  'app/images/service/module-repurchase/product-advantage.png': 'intl-svg/device-details/gprs-device.svg',
  'app/images/service/module-repurchase/product-comparison.png': 'intl-svg/device-details/wifi-device.svg',
  'web/icon/12343.svg': 'svg/station/equpiment/device-icon/inverter.svg',
  'web/icon/12234.svg': 'svg/station/equpiment/device-icon/hybrid-inverter.svg',
  'web/icon/13338.svg': 'svg/station/equpiment/device-icon/dtu.svg',
  'web/icon/通讯模块-4G.svg': 'intl-svg/device-details/gprs-device.svg',
  'web/icon/通讯模块-WiFi.svg': 'intl-svg/device-details/wifi-device.svg',
  'web/icon/电表.svg': 'intl-svg/device-details/meter-device.svg',
  'web/icon/气象仪.svg': 'intl-svg/device-details/meteorological-device.svg',
}

const polish = {
  solvane: { app: { common: { layout: { index: 'Instalacje', my: 'Moje', serve: 'Serwis' } } } },
}

/** The tenant's texts are older than the app's: they lack every tenth. */
function tenantPack(lang: string): object | undefined {
  // Polish comes from the small object above, before the folder is looked for.
  if (lang === 'pl_PL') return polish
  const folder = shipped(`locale/${lang}`)
  if (!existsSync(folder)) return undefined
  let texts = 0
  // The reviver counts strings alone and drops the 10th, the 20th and so on, since a key for which
  // it returns undefined is removed. Writing the pack to JSON first gives it a copy to cut. The
  // count starts at 0 in each call, so an unchanged pack loses the same keys every time.
  return JSON.parse(JSON.stringify(languagePack(folder)), (_key, value: unknown) =>
    typeof value === 'string' && ++texts % 10 === 0 ? undefined : value,
  ) as object
}

interface StoredFile {
  type: string
  bytes: Uint8Array | string
}

/** The object storage: uploaded files, language packs, and the pictures that ship with the app. */
export function storedFile(world: World, path: string): StoredFile | undefined {
  // Comes first, so that an upload replaces a built-in file of the same path.
  const uploaded = world.files.get(path)
  if (uploaded) return uploaded

  const image = firmwareFile(path)
  if (image) return { type: 'application/octet-stream', bytes: image }

  const pack = /^i18n\/(\w+)\.json$/.exec(path)
  if (pack) {
    const texts = tenantPack(pack[1]!)
    // A language without a folder gives undefined here, and the later sources are not tried.
    return texts && { type: 'application/json', bytes: JSON.stringify(texts) }
  }
  const guide = /^app\/guideImage\/([\w-]+)\.png$/.exec(path)
  // For example, app/guideImage/step-1.png leads to images/guide/step-1.svg. Other paths go
  // through the table.
  const drawing = guide ? `images/guide/${guide[1]}.svg` : pictures[path]
  if (drawing) {
    const file = shipped(drawing)
    // A drawing that is not on disk counts as an absent file instead of throwing.
    return existsSync(file) ? { type: 'image/svg+xml', bytes: readFileSync(file) } : undefined
  }
  if (path === 'service/user/userImg/userImg.png') return { type: 'image/svg+xml', bytes: avatar }
  if (path === 'app/userImg/WeComQRCode.png')
    return { type: 'image/svg+xml', bytes: renderSVG('https://example.com/wecom') }
  return undefined
}
