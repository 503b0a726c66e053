import type { LocalFaultRecord } from './types'

/** Records of an acquisition by id, in the order in which they came. */
export class FaultRecordMap extends Map<string, LocalFaultRecord> {
  /** Epoch milliseconds; 0 before the first record. */
  lastUpdateTime = 0

  get totalCount(): number {
    return this.size
  }

  override set(id: string, record: LocalFaultRecord): this {
    this.lastUpdateTime = Date.now()
    return super.set(id, record)
  }

  addProperty(id: string, field: string, value: unknown): void {
    this.updateProperties(id, { [field]: value })
  }

  updateProperties(id: string, fields: object): void {
    const record = this.get(id)
    if (record) this.set(id, Object.assign(record, fields))
  }
}
