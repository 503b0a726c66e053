import type { DictEntry } from '@/core/records/dictionary'
import type { FirmwarePackage } from '@/core/records/firmware'
import type { ShippingAddress } from '@/core/records/module-order'

/** A package and the tab that it was found in. */
interface ChosenPackage {
  firmware: FirmwarePackage
  tab: number
}

/** What pages give to the one that opened them. Types of a feature are declared beside them. */
export interface PageAnswers {
  ChangeAlarmEmail: string
  ChangeAlarmPhone: string
  Intl_AlarmSearch: string
  Intl_ChangeAlarmEmail: string
  Intl_ChangeAlarmPhone: string
  IntlSelectFirmwarePackage: ChosenPackage
  ModuleShoppingAddress: ShippingAddress
  /** What the code says. */
  Scan: string
  SelectFaultName: DictEntry
  SelectFirmwarePackage: ChosenPackage
}
