import { t } from '@/core/locale/i18n'
import { formatParamValue } from '@/near-end/codec'
import type { PointTable } from '@/near-end/tables/types'
import { withLoading } from '@/runtime'
import type { ParamLink } from './links'
import { hasParamPermission, tableText } from './rows'

export interface VersionParam {
  name: string
  value: string
}

/** The versions that a device tells of itself, as far as the user may see them; none when it does not answer. */
export async function readVersions(
  link: ParamLink,
  table: PointTable,
  sn: string,
  lang: string,
  overlay: boolean,
): Promise<VersionParam[]> {
  const rows = table.paramList.filter(
    (row) => /^ver$/i.test(row.param_format) && hasParamPermission(row.permission_level),
  )
  if (!rows.length) return []
  const read = () => link.read(sn, rows)
  try {
    const values = await (overlay ? withLoading(read, t('solvane.app.common.layout.loading')) : read())
    return rows.map((row) => ({
      name: tableText(row.param_name),
      value: String(formatParamValue(row, values, lang)),
    }))
  } catch {
    return []
  }
}
