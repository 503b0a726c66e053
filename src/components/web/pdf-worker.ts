// The worker listens as soon as it is imported.
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'
