import type { FetchStatus } from '@/core/enums'
import { getAllEventRecordParam } from '@/on-site/acquisition/event-records'
import { initGetFaultWave } from '@/on-site/acquisition/fault-waves'
import { initGetParamFile } from '@/on-site/acquisition/parameter-file'
import { RecordScope, type AcquisitionRun } from '@/on-site/acquisition/run'
import { RecordBusinessType } from '@/on-site/records/types'
import { tablesOf } from '@/on-site/tables/wifi-store'

/** A kind of data that a device keeps. Labels are translation keys. */
export interface DataKind {
  type: RecordBusinessType
  label: string
  picture: string
  /** How much can be fetched; the first is taken unless the user chooses. */
  scopes: readonly { scope: RecordScope; label: string }[]
  fetch: (run: AcquisitionRun, scope: RecordScope) => Promise<FetchStatus>
}

const debug = (key: string) => `solvane.app.localDebug.${key}`
const picture = (name: string) => `/static/intl-svg/service/wifi/${name}.svg`
const all = { scope: RecordScope.ALL_RECORD, label: debug('dataAcquisition.allData') }

/** The kinds of data, in the order in which they are fetched. */
export const dataKinds: readonly DataKind[] = [
  {
    type: RecordBusinessType.WAVE,
    label: debug('faultRecord.index'),
    picture: picture('fault-wave'),
    scopes: [{ scope: RecordScope.LATEST_DATA, label: debug('dataAcquisition.latestData') }, all],
    fetch: initGetFaultWave,
  },
  {
    type: RecordBusinessType.EVENT,
    label: debug('eventRecord.index'),
    picture: picture('event-record'),
    scopes: [
      all,
      { scope: RecordScope.TWO_HUNDRED_RECORD, label: debug('eventRecord.twoHundredItems') },
      { scope: RecordScope.SIX_HUNDRED_RECORD, label: debug('eventRecord.sixHundredItems') },
    ],
    fetch: getAllEventRecordParam,
  },
  {
    type: RecordBusinessType.PARAMETER,
    label: 'solvane.app.serve.deviceData.parameterFile',
    picture: picture('param-file'),
    scopes: [all],
    fetch: (run) => initGetParamFile(run, tablesOf(run.device).table?.paramList ?? []),
  },
]
