import { t } from '@/core/locale/i18n'
import { formatParamValue } from '@/on-site/codec'
import type { PointTable, PointTableParam } from '@/on-site/tables/types'
import { hideLoading, showLoading, showToast } from '@/runtime'
import { accessPointLink } from './links'
import { currentLang, pickParamsByAddress } from './rows'
import { readVersions, type VersionParam } from './version-params'

/** Parameters by point table over the access point alone. Pages take `useLocalDebugParams`, which knows either link. */

/** Values in the order of the list: "--" for a register that did not answer, 0 for one without a row. */
export async function readParamValues(
  sn: string,
  addresses: readonly string[],
  table: PointTable,
  lang: string,
): Promise<(number | string)[] | ''> {
  const rows = pickParamsByAddress(table, addresses)
  if (!rows.length) return ''
  const values = await accessPointLink.read(sn, rows)
  const shown = new Map(rows.map((row) => [row.modbus_addr, formatParamValue(row, values, lang, 'value')]))
  return addresses.map((address) => shown.get(address) || 0)
}

/** Values by address, in the units shown. */
export async function readParamValueMap(
  sn: string,
  table: PointTable,
  addresses: readonly string[],
): Promise<Record<string, number | string>> {
  const rows = pickParamsByAddress(table, addresses)
  const values = await accessPointLink.read(sn, rows)
  return Object.fromEntries(
    rows.map((row) => [row.modbus_addr, formatParamValue(row, values, currentLang(), 'value')]),
  )
}

export const readVersionParams = (
  table: PointTable,
  sn: string,
  lang: string,
  overlay = true,
): Promise<VersionParam[]> => readVersions(accessPointLink, table, sn, lang, overlay)

/** After a success the overlay stays for the caller, who reads the value back. */
export async function writeParamValue(
  sn: string,
  value: number | string,
  row: Pick<PointTableParam, 'modbus_addr' | 'param_format' | 'count'>,
  feedback = true,
): Promise<boolean> {
  if (feedback) showLoading(t('solvane.app.index.deviceDetail.setting.sending'))
  const written = await accessPointLink.write(sn, [{ row, value }]).then(
    (taken) => taken === true,
    () => false,
  )
  if (feedback && !written) {
    hideLoading()
    showToast(t('solvane.app.index.deviceDetail.setting.setfailure'))
  }
  return written
}
