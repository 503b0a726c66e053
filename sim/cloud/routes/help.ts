/*
 * Serves the help centre: questions, manuals and videos in two languages, hotlines, and the files
 * that these entries link to. helpOf turns the tables into records for one column, and the list
 * routes and helpArticle all build on it, so an article found by id equals the one in its list.
 * The addresses made there lead back to helpFile, which must understand the names that helpOf
 * writes. The routes are wrapped in open, and nothing here is changed by a request.
 */
import { readFileSync } from 'node:fs'
import type { SysContentRecord } from '@/core/records/help'
import { paged } from '@/demo/answers'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId } from '@/demo/world'
import { open, type Call, type Routes } from '../call'
import { smallPdf } from '../small-pdf'

type InTwoLanguages = [zh: string, en: string]

/**
 * The position of an entry becomes part of its id, so new entries belong at the end; one put in
 * front would shift the ids of those after it.
 */
const questions: [title: InTwoLanguages, answer: InTwoLanguages][] = [
  [
    ['为什么电站显示离线？', 'Why is my plant offline?'],
    [
      '请检查通讯模块的指示灯，并确认家里的 WiFi 可用。',
      'Look at the lights of the communication module, and check that your home WiFi works.',
    ],
  ],
  [
    ['怎样更换家里的 WiFi？', 'How do I change the WiFi?'],
    ['在“服务 > WiFi配置”中重新连接模块。', 'Connect the module again under Service > WiFi configuration.'],
  ],
  [
    ['发电量多久更新一次？', 'How often is the energy updated?'],
    ['大约每五分钟。', 'About every five minutes.'],
  ],
]
/**
 * The position also gives the number in the file name. helpFile accepts a single digit there,
 * which leaves room for nine manuals.
 */
const manuals: InTwoLanguages[] = [
  ['组串式逆变器用户手册', 'String inverter: user manual'],
  ['混合逆变器快速安装指南', 'Hybrid inverter: quick installation guide'],
]
/**
 * The second video has no time, so a reader has to cope with an empty one.
 */
const videos: [title: InTwoLanguages, time: string][] = [
  [['安装通讯模块', 'Mount the communication module'], '00:03'],
  [['连接家里的 WiFi', 'Connect the home WiFi'], ''],
]

/**
 * Columns are text because requests send them so, and helpOf compares them strictly.
 */
const [QUESTIONS, MANUALS, VIDEOS] = ['4', '5', '6']
/**
 * Gives a hundred numbers to a column, which keeps ids apart across columns: the second manual
 * gets 5 * 100 + 1 = 501. helpArticle needs this, since it searches the columns together.
 */
const idOf = (column: string, index: number) => recordId(43, Number(column) * 100 + index)

/** What the help centre of both sites holds, by column. */
function helpOf({ lang, origin }: Pick<Call, 'lang' | 'origin'>, column: string): SysContentRecord[] {
  const say = (texts: InTwoLanguages) => texts[chineseOrEnglish(lang) === 'zh_CN' ? 0 : 1]
  if (column === QUESTIONS) {
    return questions.map(([title, answer], index) => ({
      id: idOf(column, index),
      headline: say(title),
      content: `<p>${say(answer)}</p>`,
      contentType: '1',
    }))
  }
  if (column === MANUALS) {
    return manuals.map((title, index) => ({
      id: idOf(column, index),
      headline: say(title),
      // Signed addresses look like this.
      fileUrl: `${origin}/sim/help/manual ${index + 1}.pdf?expires=1&signature=a/b`,
      contentType: '3',
    }))
  }
  // An unknown column is an empty list and not an error.
  if (column !== VIDEOS) return []
  return videos.map(([title, videoTime], index) => ({
    id: idOf(column, index),
    headline: say(title),
    fileUrl: `${origin}/sim/storage/app/guideImage/brand-guide-en-${index + 1}.png`,
    videoUrl: `${origin}/sim/help/clip.webm`,
    videoTime,
  }))
}

/**
 * Builds the three columns in the language of the call and takes the one with this id. An unknown
 * id gives undefined, which the route turns into null.
 */
export const helpArticle = (call: Pick<Call, 'lang' | 'origin'>, id: string): SysContentRecord | undefined =>
  [QUESTIONS!, MANUALS!, VIDEOS!].flatMap((column) => helpOf(call, column)).find((one) => one.id === id)

/**
 * Read once while the module loads, relative to this module and not to the working directory.
 * Without the clip the import itself fails.
 */
const clip = readFileSync(new URL('../clip.webm', import.meta.url))

const chat = `<!doctype html><meta name="viewport" content="width=device-width">
<body style="font:16px sans-serif;padding:24px"><p>Hello! How can we help you?</p><input style="width:90%;font:inherit">`

/** Files of the help centre. A manual comes only with its whole address. */
export function helpFile({ pathname, searchParams }: URL): { type: string; bytes: Uint8Array } | undefined {
  // The names of manuals contain a space, which arrives as %20, so decoding has to come before the
  // comparison. The cut relies on the caller passing only paths that begin with this prefix.
  const name = decodeURIComponent(pathname).slice('/sim/help/'.length)
  if (name === 'clip.webm') return { type: 'video/webm', bytes: clip }
  if (name === 'chat.html') return { type: 'text/html; charset=utf-8', bytes: new TextEncoder().encode(chat) }
  const manual = /^manual (\d)\.pdf$/.exec(name)
  if (!manual || searchParams.get('signature') !== 'a/b') return undefined
  // File numbers start at 1 and positions at 0: "manual 2.pdf" takes manuals[1]. The English title
  // is printed whatever the language, as a file request carries none.
  return { type: 'application/pdf', bytes: smallPdf(manuals[Number(manual[1]) - 1]![1]) }
}

/** The demo site asks them without a token. */
export const routes: Routes = {
  sysContentListApi: open((call: Call<{ sysColumn: string }>) => paged(helpOf(call, call.body.sysColumn))),
  getSysContentManagementApi: open((call: Call<{ sysColumn: string }>) => helpOf(call, call.body.sysColumn)),
  sysContentManagementByIdApi: open((call: Call<{ id: string }>) => helpArticle(call, call.body.id) ?? null),
  getAppHotlineListApi: open(({ lang }: Call) => {
    const isChinese = chineseOrEnglish(lang) === 'zh_CN'
    // The entries differ on purpose in what they hold: the last one has neither phones, address
    // nor coordinates, so a reader must treat these as optional.
    return [
      {
        id: recordId(44, 1),
        country: isChinese ? '中国' : 'China',
        phoneList: ['400-555-0100', '0571-5550-0101'],
        emailList: ['service@solvane.test'],
        address: isChinese ? '杭州市西湖区文三路 90 号' : '90 Wensan Road, Hangzhou',
        ...{ longitude: 120.13, latitude: 30.28 },
      },
      {
        id: recordId(44, 2),
        country: isChinese ? '德国' : 'Germany',
        phoneList: ['+49-89-555-0190'],
        emailList: ['hilfe@solvane.test'],
        address: 'Sonnenstrasse 4, München',
        ...{ longitude: 11.566, latitude: 48.137 },
      },
      { id: recordId(44, 3), country: isChinese ? '巴西' : 'Brazil', emailList: ['ajuda@solvane.test'] },
    ]
  }),
  getCustomerAddressApi: open(({ origin }: Call) => `${origin}/sim/help/chat.html`),
}
