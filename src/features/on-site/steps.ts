import { t } from '@/core/locale/i18n'

/** Steps of setting up devices on site, for the step bar. */
export const onSiteSteps = (over: 'hotspot' | 'bluetooth') => [
  {
    value: 1,
    title: t(`solvane.app.localDebug.connectingDevice${over === 'hotspot' ? 'Hotspot' : 'Bluetooth'}`),
  },
  { value: 2, title: t('solvane.app.localDebug.lcalDebugTips') },
]
