/** What users did to records that themselves stay as they are. */
export class Changes<T extends { id: string }> {
  /** Newest first. */
  readonly added: T[] = []
  private readonly edits = new Map<string, Partial<T>>()
  private readonly removed = new Set<string>()

  apply<R extends { id: string }>(records: readonly R[]): R[] {
    return records
      .filter(({ id }) => !this.removed.has(id))
      .map((record) => ({ ...record, ...this.edits.get(record.id) }))
  }

  add(record: T): void {
    this.added.unshift(record)
  }

  edit(id: string, fields: Partial<T>): void {
    this.edits.set(id, { ...this.edits.get(id), ...fields })
  }

  remove(id: string): void {
    this.removed.add(id)
  }
}
