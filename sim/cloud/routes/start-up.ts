/*
 * Answers what the app asks while starting: languages, notices, version and the plant's time, and
 * also takes file uploads. Most answers are fixed or built from the call alone; uploads alone
 * change the world, by storing bytes under a path that the returned address repeats.
 */
import { formatCurrentTime, PLANT_ZONE, plantTime } from '@/demo/clock'
import { recordId } from '@/demo/world'
import { open, Refusal, type Call, type Routes } from '../call'

/**
 * The order matters: a language's position becomes part of its record id, so a new entry in the
 * middle would shift the ids after it.
 */
const languageNames: Record<string, string> = {
  zh_CN: '简体中文',
  en_US: 'English',
  zh_TW: '繁體中文',
  pt_BR: 'Português (Brasil)',
  de_DE: 'Deutsch',
  tr_TR: 'Türkçe',
  nl_NL: 'Nederlands',
  pt_PT: 'Português (Portugal)',
  es_ES: 'Español',
  it_IT: 'Italiano',
  ko_KR: '한국어',
  ru_RU: 'Русский',
  fr_FR: 'Français',
  // The tenant's own: the app doesn't speak it.
  pl_PL: 'Polski',
}

interface Upload {
  file: File
  fileName?: string
  path?: string
}

export const routes: Routes = {
  '/manage/tenantLinded/getTenantLangListById': open(() =>
    Object.entries(languageNames).map(([lang, langName], index) => ({
      id: recordId(7, index + 1),
      lang,
      langName,
    })),
  ),
  '/manage/i18nLang/getOssPath': open(({ origin }: Call) => ({ ossPath: `${origin}/sim/storage/i18n/` })),

  // Nothing to announce, unless a test says so.
  '/manage/pushMessage/getSystemNotice': () => null,
  '/analysis/operationReport/getReportNotice': () => ({ push: false, date: '', type: 0 }),
  '/analysis/operationReport/markInform': () => null,
  '/sys/activity/getActivePop': () => null,
  '/sys/activity/savePushRecord': () => null,
  '/sys/sysAppUpdateModel/getForceUpgradeUrlList': open(() => ({ menuUrlList: [] })),
  '/sys/sysAppUpdateModel/getAppVersion': open(({ body }: Call<{ currentAppVersion?: number | string }>) => ({
    versionCode: body.currentAppVersion ?? 100,
    versionName: '1.0.0',
    releaseFlag: 1,
    status: 1,
    silenceFlag: 0,
    forceFlag: 0,
    packageType: '0',
    url: '',
    updateDescription: '',
  })),
  '/sys/operateLog/recordLog': open(() => null),

  '/device/timezone/now/timezone': ({ body, now }: Call<{ target: string }>) => {
    // The date parts are cut out by position, so the text must start like 2026-01-05: 4 characters
    // give the year, 7 the month and 10 the day. The requested target is merely echoed; the time
    // stays that of the plant's zone.
    const time = formatCurrentTime(now)
    return {
      target: body.target,
      yearStr: time.slice(0, 4),
      yearMonthStr: time.slice(0, 7),
      dateStr: time.slice(0, 10),
      dateTimeStr: time,
      timestamp: plantTime(now),
      offsetStr: PLANT_ZONE,
      timeZoneStr: `GMT${PLANT_ZONE}`,
    }
  },

  '/manage/fileUpload/ossUpload': async ({ world, body, origin, now }: Call<Upload>) => {
    if (!(body.file instanceof Blob)) throw new Refusal('没有文件', 'There is no file')
    // The milliseconds keep uploads of equally named files apart. A fileName from the caller is
    // used as it is, so repeating it under the same path replaces the stored file.
    const name = body.fileName || `${now.getTime()}-${body.file.name}`
    // Repeated slashes shrink to one and the leading one goes: path "/a//b" with "x.png" becomes
    // "a/b/x.png", and without a path the key is just "x.png".
    const path = `${body.path ?? ''}/${name}`.replace(/\/+/g, '/').replace(/^\//, '')
    world.files.set(path, { type: body.file.type, bytes: new Uint8Array(await body.file.arrayBuffer()) })
    // The address is encoded but the key in world.files isn't, so a lookup by address has to
    // decode it first.
    return `${origin}/sim/storage/${encodeURI(path)}`
  },
}
