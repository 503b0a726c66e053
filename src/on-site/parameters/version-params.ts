import { t } from '@/core/locale/i18n'
import { formatParamValue, type RawValueMap } from '@/on-site/codec'
import type { PointTable } from '@/on-site/tables/types'
import { withLoading } from '@/runtime'
import type { ParamLink } from './links'
import { hasParamPermission, tableText } from './rows'

export interface VersionParam {
  name: string
  value: string
}

const versionParams = ({ paramList }: PointTable) =>
  paramList.filter((row) => /^ver$/i.test(row.param_format) && hasParamPermission(row.permission_level))

/** The versions among what a device has told, as far as the user may see them. */
export const versionsIn = (table: PointTable, values: RawValueMap, lang: string): VersionParam[] =>
  versionParams(table).map((row) => ({
    name: tableText(row.param_name),
    value: String(formatParamValue(row, values, lang)),
  }))

/** Asks the device for them; none when it does not answer. */
export async function readVersions(
  link: ParamLink,
  table: PointTable,
  sn: string,
  lang: string,
  overlay: boolean,
  signal?: AbortSignal,
): Promise<VersionParam[]> {
  const rows = versionParams(table)
  if (!rows.length) return []
  const read = () => link.read(sn, rows, { signal })
  try {
    const values = await (overlay ? withLoading(read, t('solvane.app.common.layout.loading')) : read())
    return versionsIn(table, values, lang)
  } catch {
    return []
  }
}
