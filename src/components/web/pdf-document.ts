/*
 * Opens a PDF with pdf.js, in a new worker for each call. The character maps and standard fonts
 * are bundled as files whose addresses are looked up by name; the library asks for them through
 * the two small factory classes, on the main thread. The caller gets the document as a promise and
 * must call `close` when done.
 */
import {
  getDocument,
  PDFWorker,
  VerbosityLevel,
  type PDFDocumentProxy,
} from 'pdfjs-dist/legacy/build/pdf.mjs'

export type { PDFDocumentProxy, PDFPageProxy } from 'pdfjs-dist/legacy/build/pdf.mjs'

/**
 * Keys are bare file names: a path ending in /cmaps/H.bcmap is found as H.bcmap.
 */
const filesOf = (found: Record<string, string>) =>
  Object.fromEntries(Object.entries(found).map(([path, url]) => [path.split('/').pop()!, url]))
/** Invoices name Chinese fonts without bringing them along: these tell which letter is which. */
const letterMaps = filesOf(
  import.meta.glob<string>('/node_modules/pdfjs-dist/cmaps/*.bcmap', {
    query: '?url&no-inline',
    import: 'default',
    eager: true,
  }),
)
const fonts = filesOf(
  import.meta.glob<string>('/node_modules/pdfjs-dist/standard_fonts/*.{pfb,ttf}', {
    query: '?url&no-inline',
    import: 'default',
    eager: true,
  }),
)

/**
 * A name not in the tables gives no address and fails like a bad reply.
 */
async function read(url: string | undefined): Promise<Uint8Array> {
  const reply = url ? await fetch(url) : undefined
  if (!reply?.ok) throw new Error(`No file ${url}.`)
  return new Uint8Array(await reply.arrayBuffer())
}
class LetterMaps {
  fetch = async ({ name }: { name: string }) => ({
    cMapData: await read(letterMaps[`${name}.bcmap`]),
    isCompressed: true,
  })
}
class Fonts {
  fetch = ({ filename }: { filename: string }) => read(fonts[filename])
}

/** Reads a PDF; `close` frees what it takes. */
export function openPdf(data: Uint8Array): { document: Promise<PDFDocumentProxy>; close: () => void } {
  const port = new Worker(new URL('./pdf-worker.ts', import.meta.url), { type: 'module' })
  // The library's types know no port.
  const worker = new PDFWorker({ port } as object)
  const task = getDocument({
    data,
    worker,
    CMapReaderFactory: LetterMaps,
    StandardFontDataFactory: Fonts,
    useWorkerFetch: false,
    isEvalSupported: false,
    verbosity: VerbosityLevel.ERRORS,
  })
  // The order matters: the task needs a living worker to wind down, and a port handed in from
  // outside is not ended by PDFWorker itself.
  const close = () =>
    void task.destroy().finally(() => {
      worker.destroy()
      port.terminate()
    })
  return { document: task.promise, close }
}
