/*
 * Opens the routes of each site one after another in one browser page per test and collects what
 * goes wrong in a set that has to be empty at the end. The route's path decides between the two
 * base sets of parameters, and what a page needs beyond them is laid on top. For each route the
 * stack is reset to the site's base page, the route is pushed, and `look` is repeated until the
 * page has settled. The last snapshot is then judged.
 */
import { routes, type RouteName } from '../src/core/routes'
import { chargerSNs, inverterSNs, meterSNs, recordId, stationIDs } from '../src/demo/world'
import { expect, knowPhone, test, type Page } from './app'

type Params = Record<string, unknown>

/** What pages are opened with; each takes what it knows. */
const inCloud: Params = {
  sn: inverterSNs.ONE,
  dataSourceCode: '100',
  productTypeCode: '202',
  productModelCode: '001.000.000',
  stationId: stationIDs.STATIONID_ONE,
  plantId: stationIDs.STATIONID_ONE,
  powerPlantId: stationIDs.STATIONID_ONE,
  longitude: 120.6,
  latitude: 31.3,
}
/**
 * Stands in place of inCloud, not on top of it, so a page opened on site gets no stationId or
 * plantId unless `own` gives it one.
 */
const onSite: Params = {
  sn: 'INV0010000000000B2',
  productTypeCode: '202',
  productProtocol: '001.000.000',
  deviceProtocolVer: '001.000.000',
}
const roofModule = 'WIFI00000000000001'

const series = { productName: 'Inverter', productTypeCode: '202', subProductTypeCode: ['202'] }
const moduleOnSite = { sn: roofModule, productTypeCode: '707', deviceProtocolVer: '000.000.001', current: 1 }
const ofOne = (family: number, index = 1) => ({ id: recordId(family, index) })

/** What only some take. */
const own: [Params, RouteName[]][] = [
  [ofOne(5, 2), ['EditUser', 'Intl_EditUser', 'Intl_UserDetails', 'UserDetails']],
  [ofOne(11), ['AlarmDetails', 'Intl_AlarmDetail']],
  [ofOne(12, 3), ['WorkOrderDetail']],
  [{ orderId: recordId(12, 3), workOrderStatus: 2, handleType: 1 }, ['HandleWorkOrder']],
  [ofOne(43, 400), ['Article', 'Intl_Article']],
  [ofOne(43, 600), ['Intl_OperationVideoPlayer', 'OperationVideoPlayer']],
  [ofOne(61), ['HealthConsultationDetail']],
  [{ orderId: recordId(73, 6) }, ['ModuleOrderDetail', 'ModuleOrderPay', 'ModuleOrderResult']],
  [{ orderNo: 'F202601000001' }, ['OrderDetails', 'OrderPay', 'OrderResult']],
  [ofOne(76), ['ExtendWarrantyDetails', 'ExtendWarrantyInfo', 'ExtendWarrantyOrderResult']],
  [ofOne(76), ['ExtendWarrantyPay', 'IntlExtendWarrantyDetails']],
  [ofOne(92), ['Intl_WorkOrderInformation']],
  [{ sn: chargerSNs.ONE }, ['Charging', 'EvChargeDetail']],
  [{ sn: meterSNs.ONE }, ['ElectricalMeterDetail']],
  [{ type: 'month', date: '2026-01' }, ['ReportDetails']],
  [{ deviceType: 'Inverter' }, ['DeviceGridCode', 'IntlDeviceGridCode']],
  [{ proven: '13900000001' }, ['Intl_Logoff', 'Logoff']],
  [{ title: 'Notices', key: 'systemInformModel' }, ['Intl_NewsList', 'NewsList']],
  [{ detail: { title: 'Notices', msgSubject: 'Maintenance' } }, ['Intl_NewsDetails', 'NewsDetails']],
  [{ data: { type: 'system', data: { title: 'Maintenance', content: 'On Sunday.' } } }, ['AppNotice']],
  [{ id: 'AU17-202-001' }, ['GridCodeDetails']],
  [{ index: 0 }, ['ComponentEdit', 'Intl_ComponentEdit']],
  [{ deviceInfo: series }, ['DeviceFirmware', 'IntlDeviceFirmware']],
  [moduleOnSite, ['CommunicationModuleDetailLocalDebug', 'Intl_CommunicationModuleDetailLocalDebugDetails']],
]

/** Pages that lead on by themselves when what comes before them is missing. */
const leadOn: RouteName[] = [
  'DownloadElectronicInvoice',
  'Intl_BindingRegister',
  'Intl_SetNewPassword',
  'Intl_VerificationCode',
  'IntlNetworkConfig',
  'InvoiceDetail',
  'NetworkConfig',
  'OrderConfirm',
  'SubInvoice',
]
/** Home, ends of a flow with ways on, and web pages with a way back of their own. */
const withoutBack: RouteName[] = [
  'CreateStationSuccess',
  'IntlCreateStationSuccess',
  'IntlHome',
  'ModuleActivePage',
  'ModuleRepurchaseWebview',
]

// A new sign-in leaves everything behind, and the guide ends by itself: other tests see to them.
const names = (Object.keys(routes) as RouteName[]).filter(
  (name) => !['Guide', 'Intl_Login', 'Login'].includes(name),
)
/**
 * Goes by the path, not the name. The answer decides three things: the base parameters, the place
 * in the running order and whether the phone joins the module's hotspot.
 */
const isOnSite = (name: RouteName) => /local-debug|wifi-config|deviceManagement/.test(routes[name].path)
/**
 * The spread makes a fresh object, so the shared sets stay unchanged. Later entries win: a page
 * under moduleOnSite ends with productTypeCode '707' in place of the '202' from its base set.
 */
const paramsOf = (name: RouteName): Params =>
  Object.assign(
    { ...(isOnSite(name) ? onSite : inCloud) },
    ...own.filter(([, pages]) => pages.includes(name)).map(([params]) => params),
  )

/** What is on top, and whether it is still on its way. */
const look = (page: Page) =>
  page.evaluate(() => {
    const top = [...document.querySelectorAll<HTMLElement>('.page:not(.page--hidden)')].at(-1)!
    const has = (selector: string) => top.querySelector(selector) !== null
    return {
      at: top.dataset.page,
      waits: has('.qx-loading'),
      text: top.innerText.trim().replace(/\s+/g, ' '),
      hasFrame: has('iframe'),
      hasBack: has('[aria-label="Back"], [alt="Back"]'),
      lost: [...top.querySelectorAll('img')]
        .filter(({ complete, naturalWidth, src }) => src && complete && !naturalWidth)
        .map(({ src }) => src),
    }
  })

for (const [site, base] of [
  ['china', 'About'],
  ['intl', 'Intl_About'],
] as const) {
  // Splits by index: pages 0, 2, 4 go to the first test and 1, 3, 5 to the second, so each page is
  // opened once per site and each half has a time limit of its own.
  for (const half of [0, 1]) {
    test(`every page of ${site} opens and has a way back, half ${half + 1}`, async ({ page }) => {
      test.slow()
      const faults = new Set<string>()
      // Declared outside the loop, which assigns to it, because the listeners below read it
      // through `note`. An error is charged to the page being opened when it arrives.
      let name: RouteName = base
      const note = (what: string) => void faults.add(`${name} ${what}`)
      page.on('console', (message) => message.type() === 'error' && note(message.text()))
      page.on('pageerror', (error) => note(String(error)))
      // Failed requests have to leave the set too, or a single one would keep the loop below from
      // counting a calm look.
      const underWay = new Set<unknown>()
      page.on('request', (request) => underWay.add(request))
      page.on('requestfinished', (request) => underWay.delete(request))
      page.on('requestfailed', (request) => underWay.delete(request))

      await knowPhone(page, { as: 'manager', site })
      await page.goto('/?phone=android')
      await page.waitForFunction(() => window.app?.ready)
      const pages = names
        .filter((one) => [site, 'both'].includes(routes[one].site))
        .filter((_, index) => index % 2 === half)
      // A module's hotspot leads to no cloud.
      for (name of [...pages.filter((one) => !isOnSite(one)), ...pages.filter(isOnSite)]) {
        await page.evaluate(
          async ([home, to, params, ssid]) => {
            if (ssid && window.sim.joined !== ssid) window.sim.join(ssid)
            await window.app!.navigator.replaceAll(home)
            await window.app!.navigator.push(to, params)
          },
          [base, name, paramsOf(name), isOnSite(name) ? roofModule : ''] as const,
        )
        let seen = await look(page)
        // Wants two calm looks in a row, 25 ms apart: calm, busy, calm, calm counts 1, 0, 1, 2 and
        // ends after four. After 100 looks, at least 2.5 seconds, the page is judged as it stands.
        for (let calm = 0, looks = 0; calm < 2 && looks < 100; looks++) {
          await page.waitForTimeout(25)
          seen = await look(page)
          calm = underWay.size || seen.waits ? 0 : calm + 1
        }
        const { tabBar, overlay } = routes[name]
        const bare = /solvane\.app\.\S*|undefined|NaN|\[object/.exec(seen.text)
        if (bare) note(`says ${bare[0]}`)
        // Text inside an iframe isn't part of innerText, so a page that is all frame would look
        // empty without hasFrame.
        if (!seen.text && !seen.hasFrame) note('is empty')
        if (seen.lost.length) note(`lacks ${seen.lost.join(' ')}`)
        if (seen.at !== name && !leadOn.includes(name)) note(`leads to ${seen.at}`)
        // Asked only where the page itself is on top; one that led on would be judged by another
        // page's buttons.
        if (seen.at === name && !seen.hasBack && !tabBar && !overlay && !withoutBack.includes(name))
          note('has no way back')
      }
      expect([...faults]).toEqual([])
    })
  }
}
