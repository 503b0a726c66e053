export type Labels = Record<string, string>

const tables = import.meta.glob<Labels>('./data/*/labels/*.json', { import: 'default' })

/** Labels of an area, `data/<area>/labels/<lang>.json`, loaded when first asked. Other languages read English. */
export async function labelsOf(area: string, lang: string): Promise<Labels> {
  const load = tables[`./data/${area}/labels/${lang}.json`] ?? tables[`./data/${area}/labels/en_US.json`]
  if (!load) throw new Error(`The demo area ${area} has no labels.`)
  return load()
}

/** For tables in two languages: one Chinese for both scripts, English for everybody else. */
export const chineseOrEnglish = (lang: string): 'zh_CN' | 'en_US' =>
  lang === 'zh_CN' || lang === 'zh_TW' ? 'zh_CN' : 'en_US'
