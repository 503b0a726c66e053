import { computed, reactive, shallowReactive, shallowRef } from 'vue'

export interface ToastOptions {
  duration?: number
  /** Blocks touches while the toast stands. */
  mask?: boolean
}

interface Toast {
  text: string
  mask: boolean
  duration: number
}

export const toast = shallowRef<Toast>()
/** What was said while the one before had just come. */
const unsaid: Toast[] = []
let toastTimer: ReturnType<typeof setTimeout> | undefined
let isAway = false

const SHORT = 1500

/** A sentence wants more time than a word. In Chinese a character says as much as two letters. */
function timeToRead(text: string): number {
  const letters = text.length + (text.match(/[\u2e80-\uffef]/g)?.length ?? 0)
  return Math.min(SHORT + 40 * Math.max(0, letters - 30), 4500)
}

/**
 * Text only, 1500 ms or as long as it takes to read it. Touches are blocked for 1500 ms at most, and so long the next one waits:
 * of two outcomes the user reads both.
 */
export function showToast(
  text: string,
  { duration = timeToRead(text), mask = true }: ToastOptions = {},
): void {
  const next = { text, mask, duration }
  const present = toast.value
  if (present?.text === text) {
    // Said once more it can be read as long again, but blocks nobody any longer.
    if (!present.mask) say({ ...next, mask: false })
  } else if (!present?.mask) say(next)
  else if (unsaid.at(-1)?.text !== text) unsaid.push(next)
}

function say(next: Toast | undefined): void {
  toast.value = next
  timeToast()
}

function timeToast(): void {
  clearTimeout(toastTimer)
  const said = toast.value
  if (!said || isAway) return
  const rest = said.duration - SHORT
  toastTimer = setTimeout(
    () => {
      if (rest <= 0 || unsaid.length) hideToast()
      else say({ ...said, mask: false, duration: rest })
    },
    Math.min(said.duration, SHORT),
  )
}

/** The app is in the background: what is said there waits for the user. */
export function followAway(away: boolean): void {
  isAway = away
  timeToast()
}

export const hideToast = (): void => say(unsaid.shift())

/** Gives the navigator's page on top. */
const topPage = shallowRef<() => object | undefined>(() => undefined)
export const followTop = (top: () => object | undefined): void => void (topPage.value = top)

/** What stands over one page goes with it and comes back with it. */
interface OverPage {
  page: object | undefined
}
const inSight = ({ page }: OverPage) => !page || page === topPage.value()

interface LoadingOptions {
  /** The page that waits; the one on top unless given. */
  page?: object
  /** Ends what is waited for. Offered once the wait gets long. */
  stop?: () => void
}

const loadings = shallowReactive<({ text: string; stop?: () => void } & OverPage)[]>([])
export const loading = computed(() => loadings.findLast(inSight))

/** Opens an overlay and returns what closes this one and no other. */
export function openLoading(text = '', { page = topPage.value(), stop }: LoadingOptions = {}): () => void {
  const own = { text, page, stop }
  loadings.push(own)
  return () => {
    const index = loadings.indexOf(own)
    if (index >= 0) loadings.splice(index, 1)
  }
}

let lastLoading: (() => void) | undefined

/** For code that can't hold on to a closer; prefer `openLoading` or `withLoading`. */
export function showLoading(text: string): void {
  lastLoading?.()
  lastLoading = openLoading(text)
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
  /** Concerns the whole app, and outlives the page that it opens over. */
  everywhere?: boolean
  /** Takes the question back. */
  signal?: AbortSignal
}

export interface OpenModal extends ModalOptions, OverPage {
  kind: 'modal'
  settle: (confirmed: boolean) => void
}

export interface OpenSheet extends OverPage {
  kind: 'sheet'
  title?: string
  items: string[]
  settle: (index: number | undefined) => void
}

/** Dialogs opened from code without a template, innermost last. */
export const dialogs = shallowReactive<(OpenModal | OpenSheet)[]>([])
/** Dialogs of the page on top. */
export const shownDialogs = computed(() => dialogs.filter(inSight))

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
export const showModal = ({ everywhere, signal, ...options }: ModalOptions): Promise<boolean> =>
  openDialog<boolean>((settle) => {
    signal?.addEventListener('abort', () => settle(false), { once: true })
    return {
      kind: 'modal',
      showCancel: true,
      ...options,
      page: everywhere ? undefined : topPage.value(),
      settle,
    }
  })

/** Resolves to the chosen index, or to nothing when the user cancels. */
export const showActionSheet = (items: string[], title?: string): Promise<number | undefined> =>
  openDialog<number | undefined>((settle) => ({
    kind: 'sheet',
    items,
    title,
    page: topPage.value(),
    settle,
  }))

const cancel = (dialog: OpenModal | OpenSheet) =>
  dialog.kind === 'modal' ? dialog.settle(false) : dialog.settle(undefined)

/** Back closes the innermost dialog; true when there was one. */
export function closeDialog(): boolean {
  const dialog = shownDialogs.value.at(-1)
  if (dialog) cancel(dialog)
  return dialog !== undefined
}

/** The page has gone, and nobody can answer what was asked there. */
export function dropDialogs(page: object): void {
  for (const dialog of dialogs.filter((one) => one.page === page)) cancel(dialog)
}
