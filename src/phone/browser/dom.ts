import { PhoneError } from '../capability'

/** The browser's own picker. It opens only out of a tap. */
export function pickFiles(options: {
  accept: string
  multiple?: boolean
  camera?: boolean
}): Promise<File[]> {
  const input = document.createElement('input')
  input.type = 'file'
  input.accept = options.accept
  input.multiple = options.multiple ?? false
  if (options.camera) input.setAttribute('capture', 'environment')
  input.hidden = true
  // Safari forgets pickers that are not part of the page.
  document.body.append(input)
  return new Promise<File[]>((resolve, reject) => {
    input.addEventListener('change', () => resolve([...(input.files ?? [])]))
    input.addEventListener('cancel', () => reject(new PhoneError('cancelled', 'Nothing was picked.')))
    input.click()
  }).finally(() => input.remove())
}

/** Gives the user a file in the way that a browser can: as a download. */
export function handOver(file: Blob, name: string): void {
  const link = document.createElement('a')
  link.href = URL.createObjectURL(file)
  link.download = name
  link.click()
  // Safari reads the address a moment after the click.
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
}

export function listen<Target extends EventTarget>(
  target: Target | undefined | null,
  names: string[],
  listener: () => void,
): () => void {
  for (const name of names) target?.addEventListener(name, listener)
  return () => {
    for (const name of names) target?.removeEventListener(name, listener)
  }
}
