/*
 * Serves the legal texts and the dictionaries. An article is kept by column and language and
 * turned into simple HTML when asked for; it can be reached by its column or by an id derived from
 * that. Dictionary requests try the lists kept here and in two other modules before they fall back
 * to the demo.
 */
import type { SysContentRecord } from '@/core/records/help'
import { paged } from '@/demo/answers'
import { chineseOrEnglish } from '@/demo/labels'
import { recordId } from '@/demo/world'
import { open, type Call, type Routes } from '../call'
import { recordDictionary } from '../record-dictionaries'
import { dictionaryOf } from '../work-order-dictionaries'
import { helpArticle } from './help'

interface Text {
  title: string
  sections: [heading: string, text: string][]
}

/** What the sign-in pages and the list of agreements lead to, by column. */
const articles: Record<string, { zh_CN: Text; en_US: Text }> = {
  '1': {
    zh_CN: {
      title: '隐私政策',
      sections: [
        ['我们收集哪些信息', '账号信息（用户名、手机号、邮箱），以及您绑定的电站和设备的运行数据。'],
        ['信息的用途', '用于展示发电数据、推送告警以及在您申请时提供售后服务。我们不会出售您的信息。'],
        ['您的权利', '您可以随时在“我的 > 账号信息”中修改资料，或注销账号。注销后，您的个人信息将被删除。'],
      ],
    },
    en_US: {
      title: 'Privacy policy',
      sections: [
        [
          'What we collect',
          'Your account (user name, phone number, email address) and the operating data of your plants and devices.',
        ],
        [
          'What we use it for',
          'To show your energy, to send alarms, and to help you when you ask for service. We never sell your data.',
        ],
        [
          'Your rights',
          'Change your details or delete the account at any time under Me > Account. Your personal data goes with it.',
        ],
      ],
    },
  },
  '7': {
    zh_CN: {
      title: '用户协议',
      sections: [
        ['账号', '请妥善保管您的密码。通过您的账号进行的操作由您负责。'],
        ['远程操作', '只有具备资质的人员才可以修改并网参数。错误的设置可能损坏设备或违反电网规定。'],
        ['服务', '我们会尽力保持服务不中断。维护将提前通知。'],
      ],
    },
    en_US: {
      title: 'Terms of use',
      sections: [
        ['Your account', 'Keep your password to yourself. You answer for what is done with your account.'],
        [
          'Remote operation',
          'Only qualified people may change grid settings: wrong ones can damage devices or break grid rules.',
        ],
        ['The service', 'We do our best to keep it running and announce maintenance in advance.'],
      ],
    },
  },
}

/**
 * Number-like keys are listed in ascending order, whatever order they are written in.
 */
const columns = Object.keys(articles)
/**
 * The id depends on the column alone, so both languages of an article share it, and
 * getArticleByIdApi can find the column again by comparing ids.
 */
const idOf = (column: string) => recordId(41, Number(column))

function articleOf(column: string | undefined, lang: string): SysContentRecord | null {
  const article = column && articles[column]
  // A missing or unknown column gives null. The route by column filters that out and returns an
  // empty list, while the route by id passes the null on as a success.
  if (!article) return null
  const { title, sections } = article[chineseOrEnglish(lang)]
  // Each section becomes a heading and a paragraph, joined without anything between them. The
  // texts go in unescaped, so a < or & in them would count as markup.
  const content = sections.map(([heading, text]) => `<h3>${heading}</h3><p>${text}</p>`).join('')
  return { id: idOf(column), headline: title, content, contentType: '1' }
}

export const routes: Routes = {
  getColumnArticlesApi: open(({ body, lang }: Call<{ sysColumn: string }>) =>
    [articleOf(body.sysColumn, lang)].filter(Boolean),
  ),
  getArticleByIdApi: open(
    (call: Call<{ id: string }>) =>
      helpArticle(call, call.body.id) ??
      articleOf(
        columns.find((column) => idOf(column) === call.body.id),
        call.lang,
      ),
  ),
  '/sys/sysDictModel/getDictDetailByLabelName': ({
    body,
    lang,
    demo,
  }: Call<{ dictKey: string; pageNo: number; pageSize: number }>) => {
    // Presents the articles as dictionary entries: column 7 gives dictValue '7' and the title in
    // the caller's language. These ids are built with 42, not 41, so they do not open an article.
    const agreements = () =>
      columns.map((column) => ({
        id: recordId(42, Number(column)),
        dictValue: column,
        labelName: articleOf(column, lang)?.headline,
      }))
    // The first source that knows the key wins. The lookups return undefined for a key they lack,
    // and ?? then moves on to the next.
    const known =
      body.dictKey === 'protocolInformation'
        ? agreements()
        : (dictionaryOf(body.dictKey, lang) ?? recordDictionary(body.dictKey, lang))
    // Entries from here still have to be cut into the page asked for; demo() repeats the request
    // with its own path and body.
    return known ? paged<object>(known, body) : demo()
  },
}
