import { computed, ref, watchEffect } from 'vue'
import { defineStore } from 'pinia'
import { useLocaleStore } from '@/core/locale/locale-store'
import { ServerSite } from '@/core/enums'
import { calculateRpx } from '@/runtime/frame'
import { isThemeToken, palettes, themeTokens, type ThemeName } from './tokens'

const systemDark = ref(false)
if (typeof matchMedia === 'function') {
  const query = matchMedia('(prefers-color-scheme: dark)')
  systemDark.value = query.matches
  query.addEventListener('change', (event) => (systemDark.value = event.matches))
}

/** The theme settings. `currentTheme` is the look that was last chosen by hand. */
export const useAlarmNotifyPopStore = defineStore(
  'alarmNotifyPop',
  () => {
    const isFollowSystemStore = ref(false)
    const currentTheme = ref<'light' | 'dark'>('light')
    return { isFollowSystemStore, currentTheme }
  },
  { persist: { pick: ['isFollowSystemStore', 'currentTheme'] } },
)

const isDark = computed(() => {
  const settings = useAlarmNotifyPopStore()
  return settings.isFollowSystemStore ? systemDark.value : settings.currentTheme === 'dark'
})

const themeName = computed<ThemeName>(() => {
  const international = useLocaleStore().serverSite === ServerSite.INTERNATIONAL_STATION
  if (international) return isDark.value ? 'intlDark' : 'intl'
  return isDark.value ? 'dark' : 'default'
})

/** Reactive when read in a template or a computed value. */
export const isDarkTheme = (): boolean => isDark.value
export const currentThemeName = (): ThemeName => themeName.value

export function followSystemTheme(): void {
  useAlarmNotifyPopStore().isFollowSystemStore = true
}

export function applyDarkTheme(): void {
  useAlarmNotifyPopStore().$patch({ isFollowSystemStore: false, currentTheme: 'dark' })
}

export function applyLightTheme(): void {
  useAlarmNotifyPopStore().$patch({ isFollowSystemStore: false, currentTheme: 'light' })
}

/** Value of a named colour token in the current theme; any other text is taken as a colour. */
export function themeColor(name: string): string {
  const twin = isDark.value ? `${name}-dark` : name
  if (isThemeToken(twin)) return String(themeTokens[twin])
  return isThemeToken(name) ? String(themeTokens[name]) : name
}

export const themeBackgroundColor = (): string => palettes[themeName.value].popBg

/** A colour, hexadecimal or rgb(a), at an opacity between 0 and 1. */
export function colorWithAlpha(color: string, alpha: number): string {
  const short = /^#([\da-f])([\da-f])([\da-f])$/i.exec(color)
  const hex = short ? `#${short[1]}${short[1]}${short[2]}${short[2]}${short[3]}${short[3]}` : color
  const parts = /^#([\da-f]{2})([\da-f]{2})([\da-f]{2})/i.exec(hex)
  if (parts)
    return `rgba(${parts
      .slice(1)
      .map((part) => Number.parseInt(part, 16))
      .join(', ')}, ${alpha})`
  const rgb = /^rgba?\(\s*([\d.]+)[,\s]+([\d.]+)[,\s]+([\d.]+)/i.exec(color)
  return rgb ? `rgba(${rgb[1]}, ${rgb[2]}, ${rgb[3]}, ${alpha})` : color
}

const kebab = (name: string) => name.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)

/** Keeps the CSS variables at the current theme: `--brand`, `--text-primary`, `--card-bg` and so on. */
export function installTheme(root: HTMLElement = document.documentElement): void {
  // iOS shows what is pressed only where somebody listens for touches.
  document.addEventListener('touchstart', () => undefined, { passive: true })
  watchEffect(() => {
    const name = themeName.value
    root.dataset.theme = name
    root.style.colorScheme = isDark.value ? 'dark' : 'light'
    for (const [token, value] of Object.entries(palettes[name])) {
      root.style.setProperty(`--${kebab(token)}`, calculateRpx(value))
    }
    document.querySelector('meta[name=theme-color]')?.setAttribute('content', palettes[name].pageBg)
  })
}
