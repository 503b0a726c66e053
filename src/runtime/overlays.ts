import { computed, reactive, shallowReactive, shallowRef } from 'vue'

export interface ToastOptions {
  duration?: number
  /** Blocks touches while the toast stands. */
  mask?: boolean
}

export const toast = shallowRef<{ text: string; mask: boolean }>()
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Text only, 1500 ms, touches blocked. */
export function showToast(title: string, { duration = 1500, mask = true }: ToastOptions = {}): void {
  clearTimeout(toastTimer)
  toast.value = { text: title, mask }
  toastTimer = setTimeout(hideToast, duration)
}

export function hideToast(): void {
  clearTimeout(toastTimer)
  toast.value = undefined
}

const loadings = shallowReactive<{ text: string; mask: boolean }[]>([])
export const loading = computed(() => loadings.at(-1))

/** Opens an overlay and returns what closes this one and no other. */
export function openLoading(text = '', { mask = true }: { mask?: boolean } = {}): () => void {
  const own = { text, mask }
  loadings.push(own)
  return () => {
    const index = loadings.indexOf(own)
    if (index >= 0) loadings.splice(index, 1)
  }
}

let lastLoading: (() => void) | undefined

/** For code that can't hold on to a closer; prefer `openLoading` or `withLoading`. */
export function showLoading(title = '', options?: { mask?: boolean }): void {
  lastLoading?.()
  lastLoading = openLoading(title, options)
}

export function hideLoading(): void {
  lastLoading?.()
  lastLoading = undefined
}

export async function withLoading<T>(work: () => Promise<T>, text = ''): Promise<T> {
  const close = openLoading(text)
  try {
    return await work()
  } finally {
    close()
  }
}

export interface ModalOptions {
  title?: string
  content?: string
  confirmText?: string
  cancelText?: string
  showCancel?: boolean
}

export interface OpenModal extends ModalOptions {
  kind: 'modal'
  settle: (confirmed: boolean) => void
}

export interface OpenSheet {
  kind: 'sheet'
  title?: string
  items: string[]
  settle: (index: number | undefined) => void
}

/** Dialogs opened from code without a template, innermost last. */
export const dialogs = shallowReactive<(OpenModal | OpenSheet)[]>([])

export const dialogTexts = reactive({ confirm: 'OK', cancel: 'Cancel' })

function openDialog<T>(make: (settle: (value: T) => void) => OpenModal | OpenSheet): Promise<T> {
  return new Promise((resolve) => {
    const dialog = make((value) => {
      const index = dialogs.indexOf(dialog)
      if (index >= 0) dialogs.splice(index, 1)
      resolve(value)
    })
    dialogs.push(dialog)
  })
}

/** Resolves to true when the user confirms. */
export const showModal = (options: ModalOptions): Promise<boolean> =>
  openDialog<boolean>((settle) => ({ kind: 'modal', showCancel: true, ...options, settle }))

/** Resolves to the chosen index, or to nothing when the user cancels. */
export const showActionSheet = (items: string[], title?: string): Promise<number | undefined> =>
  openDialog<number | undefined>((settle) => ({ kind: 'sheet', items, title, settle }))

/** Back closes the innermost dialog; true when there was one. */
export function closeDialog(): boolean {
  const dialog = dialogs.at(-1)
  if (!dialog) return false
  if (dialog.kind === 'modal') dialog.settle(false)
  else dialog.settle(undefined)
  return true
}
