/**
 * The menus of both sites' My tabs: what each entry says, who sees it and where a tap leads. A My tab takes them from
 * `useMyTab` (my-tab.ts), together with the user, the cache and the sign-out; `<MyQuestions>` asks before both.
 */
import { computed } from 'vue'
import { useMyStore } from '@/app/settings/my-store'
import { useHeadersStore } from '@/core/http/headers-store'
import { t } from '@/core/locale/i18n'
import { isInternationalSite, useLocaleStore } from '@/core/locale/locale-store'
import type { RouteName } from '@/core/routes'
import { isDemoMode } from '@/core/session/demo-site'
import { hasButtonPermission } from '@/core/session/permissions'
import { useAlarmNotifyPopStore } from '@/core/theme/theme'

/**
 * One entry as plain data: `useMyMenu` filters it by `permission`, and `openEntry` in my-tab.ts
 * looks at `notOnDemoSite` first and then acts on `opens`. The label is still a key, while
 * `remark` is already text.
 */
export interface MenuEntry {
  /** Path of a monochrome picture. */
  icon: string
  /** A translation key. */
  label: string
  /** The right to see the entry; the page that it opens logs its use under it. */
  permission: string
  /** A route, or what the tab does itself; nothing where the entry only tells. */
  opens?: RouteName | 'Cache'
  /**
   * Passed on to the route. In the menus below the code equals the entry's own `permission`, so
   * change both together.
   */
  params?: { code: string }
  /** What stands at its right. */
  remark?: string
  /**
   * The entry stays listed on the demo site; only the tap is refused there.
   */
  notOnDemoSite?: boolean
}

/**
 * The menus below list their groups in full; `useMyMenu` takes out what the user may not see.
 */
interface MenuGroup {
  /** A translation key. */
  title: string
  entries: MenuEntry[]
}

/**
 * Called while the menu is computed, like the two functions after it, so the menu follows the
 * stores that they read.
 */
function themeName(): string {
  const { isFollowSystemStore, currentTheme } = useAlarmNotifyPopStore()
  if (isFollowSystemStore) return t('solvane.app.common.layout.followSystem')
  // The theme's name is part of the key: 'dark' would give 'solvane.app.login.darkMode'. A new
  // theme needs a text under such a key.
  return t(`solvane.app.login.${currentTheme}Mode`)
}

/**
 * Undefined while the list does not hold the current language, for instance before it has been
 * loaded; the entry then has no remark.
 */
function languageName(): string | undefined {
  const { lang, languageTypeList } = useLocaleStore()
  return languageTypeList.find((entry) => entry.lang === lang)?.langName
}

function versionText(): string {
  const { appVersion } = useHeadersStore().systemInfo
  // Without a version the label is left out too, so that it never stands alone.
  return appVersion ? `${t('solvane.app.my.appVersion')}: ${appVersion}` : ''
}

/**
 * Takes the cache size as a finished string: the caller reads it inside its computed, and that is
 * what ties the menu to a new measurement.
 */
function chinaGroups(cacheSize: string): MenuGroup[] {
  // Each menu has its own folder and its own picture names: the password entry uses 'lock' here
  // and 'password' in the international one.
  const icon = (name: string) => `/static/svg/standard/${name}.svg`
  return [
    {
      title: 'solvane.app.my.setup.currency',
      entries: [
        {
          icon: icon('lock'),
          label: 'solvane.app.my.changePassword',
          permission: 'MyModifyPassword',
          opens: 'ModifyPassword',
          params: { code: 'MyModifyPassword' },
          notOnDemoSite: true,
        },
        {
          icon: icon('language'),
          label: 'solvane.app.my.multiLanguage',
          permission: 'MyMultiLanguage',
          opens: 'Multilingual',
          params: { code: 'MyMultiLanguage' },
          remark: languageName(),
        },
        {
          icon: icon('theme'),
          label: 'solvane.app.login.themeMode',
          permission: 'MyThemeMode',
          opens: 'DarkPage',
          params: { code: 'MyThemeMode' },
          remark: themeName(),
        },
        {
          icon: icon('cache'),
          label: 'solvane.app.my.setup.cleanCache',
          permission: 'MyCleanCache',
          opens: 'Cache',
          remark: cacheSize,
          notOnDemoSite: true,
        },
        {
          icon: icon('income-ep'),
          label: 'solvane.app.my.setup.IncomeEp',
          permission: 'MyIncomeEp',
          opens: 'MyIncomeEp',
        },
      ],
    },
    {
      title: 'solvane.app.my.setup.otherLoginMethods',
      entries: [
        {
          icon: icon('secure'),
          label: 'solvane.app.my.protocolInformation',
          permission: 'MyProtocolInfo',
          opens: 'Protocol',
          notOnDemoSite: true,
        },
        {
          icon: icon('phone'),
          label: 'solvane.app.my.aboutApp',
          permission: 'MyAboutApp',
          opens: 'About',
          remark: versionText(),
        },
      ],
    },
  ]
}

/**
 * Shaped like `chinaGroups`, but with the Intl_ routes, without the theme, and with currency and
 * sharing added. The permissions of entries that both menus have are the same, so a renamed one
 * must be changed in both.
 */
function internationalGroups(cacheSize: string): MenuGroup[] {
  const icon = (name: string) => `/static/intl-svg/my/${name}.svg`
  // Once the status is set, the currency entry stays listed with its unit, but a tap does nothing,
  // as `openEntry` acts only on an entry with `opens`.
  const { newMonetaryUnitName, monetaryUnitUpdatedStatus } = useMyStore().appGeneralSetting
  return [
    {
      title: 'solvane.app.my.setup.currency',
      entries: [
        {
          icon: icon('password'),
          label: 'solvane.app.my.changePassword',
          permission: 'MyModifyPassword',
          opens: 'Intl_ModifyPassword',
        },
        {
          icon: icon('language'),
          label: 'solvane.app.my.multiLanguage',
          permission: 'MyMultiLanguage',
          opens: 'Intl_Multilingual',
          params: { code: 'MyMultiLanguage' },
          remark: languageName(),
        },
        {
          icon: icon('cache'),
          label: 'solvane.app.my.setup.cleanCache',
          permission: 'MyCleanCache',
          opens: 'Cache',
          remark: cacheSize,
          notOnDemoSite: true,
        },
        {
          icon: icon('income-unit'),
          label: 'solvane.app.my.setup.IncomeUnit',
          permission: 'MyIncomeUnit',
          // The currency can be changed once.
          opens: monetaryUnitUpdatedStatus ? undefined : 'Intl_IncomeUnit',
          remark: newMonetaryUnitName,
        },
        {
          icon: icon('income-ep'),
          label: 'solvane.app.my.setup.IncomeEp',
          permission: 'MyIncomeEp',
          opens: 'Intl_IncomeEp',
        },
      ],
    },
    {
      title: 'solvane.app.my.setup.otherLoginMethods',
      entries: [
        {
          icon: icon('protocol'),
          label: 'solvane.app.my.protocolInformation',
          permission: 'MyProtocolInfo',
          opens: 'Intl_Protocol',
          notOnDemoSite: true,
        },
        {
          icon: icon('share'),
          label: 'solvane.app.my.shareApp',
          permission: 'MyShareApp',
          opens: 'Intl_Share',
        },
        {
          icon: icon('about'),
          label: 'solvane.app.my.aboutApp',
          permission: 'MyAboutApp',
          opens: 'Intl_About',
          remark: versionText(),
        },
      ],
    },
  ]
}

/** What the user may see of the current site's menu; a group that would be empty is left out. */
export function useMyMenu(cacheSize: () => string) {
  // Site, permissions and cache size are all read in here, so a change of one makes the menu anew;
  // `cacheSize` is a function for that reason. Entries are filtered before groups, because only
  // what remains tells whether a group is empty: with 'MyAboutApp' alone the first group goes and
  // the second keeps one entry.
  const groups = computed(() =>
    (isInternationalSite() ? internationalGroups : chinaGroups)(cacheSize())
      .map(({ title, entries }) => ({
        title,
        entries: entries.filter(({ permission }) => hasButtonPermission(permission)),
      }))
      .filter(({ entries }) => entries.length),
  )
  // Hidden on the demo site whatever the permissions say, unlike entries with `notOnDemoSite`,
  // which stay visible.
  const managesUsers = computed(() => !isDemoMode() && hasButtonPermission('MyUserManage'))
  // `refresh` in my-tab.ts asks for news only where this is true.
  const hasNews = computed(() => !isDemoMode() && hasButtonPermission('NotificationCenter'))
  return { groups, managesUsers, hasNews }
}
