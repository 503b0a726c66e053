import { nextTick } from 'vue'

/** Brings the first required field without a value into sight: it can stand far from the button that asks for it. */
export async function showMissing(): Promise<void> {
  await nextTick()
  const rows = document.querySelectorAll('.page:not(.page--hidden) .qx-form-item')
  const isMissing = (row: Element) =>
    row.querySelector('.qx-form-item__star:not(:empty)') &&
    [...row.querySelectorAll<HTMLInputElement>('input, textarea')].some(({ value }) => !value)
  ;[...rows].find(isMissing)?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
