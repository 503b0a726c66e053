// It listens as soon as it is there.
import 'pdfjs-dist/legacy/build/pdf.worker.min.mjs'
