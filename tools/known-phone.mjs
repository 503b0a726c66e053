/**
 * Gives a page of Playwright what a phone has stored that knows the app: past its guide pages, with a language, on the
 * demo site or signed in to the simulated cloud. For the browser tests and the picture tool.
 */
export async function knowPhone(page, known = {}) {
  const { as = 'demo', site = 'china', lang = 'en_US', user, session, stored } = known
  const entries = {
    lang,
    locale: {
      lang,
      currentSelectedLang: lang,
      serverSite: site === 'intl' ? 2 : 1,
      hasInitServerSiteAndI18n: true,
    },
    guide: { hasShowBrandGuide: true },
  }
  if (as === 'demo') entries.isDemoSite = true
  else if (as !== 'nobody') entries.users = { ...(await signIn(page, site, as, user)), ...session }
  await page.addInitScript(
    (phone) => {
      // What the app has stored since must survive a reload.
      if (localStorage.getItem('guide')) return
      for (const [key, value] of Object.entries(phone)) {
        const isText = typeof value === 'string' && key !== 'lang'
        localStorage.setItem(key, isText ? value : JSON.stringify(value))
      }
    },
    { ...entries, ...stored },
  )
}

async function signIn(page, site, userName, more) {
  const data = { userName, password: 'Solar2026', loginWay: 1, loginType: 'app', captchaBO: {} }
  const reply = await page.request.post(`/${site}/api/auth/sysAuth/login`, { data })
  const { result, message } = await reply.json()
  if (!result?.token) throw new Error(`${userName} could not sign in: ${message}`)
  return {
    token: result.token,
    userInformation: { ...result, permissionLevel: result.devicePermissionLevel ?? 5, ...more },
  }
}
