type Place = 1 | 2 | 3 | 4 | 5
type ReportImage =
  | 'monthHeaderImg'
  | 'monthHeaderPersonImg'
  | 'yearHeaderImg'
  | 'analysisTitleImgM'
  | 'analysisTitleImgY'
  | `analysisImg${1 | 2 | 3}`
  | `incomeImg${1 | 2 | 3}`
  | `chartIcon${1 | 2 | 3 | 4}`
  | 'chartTitleIconL'
  | 'chartTitleIconR'
  | `rankingIcon${Place}`
  | 'shareLogo'
  | 'emptyImg'
  | 'fullScreenIcon'

const files = import.meta.glob<string>('/src/static/images/report/*.svg', {
  eager: true,
  query: '?inline',
  import: 'default',
})

/** Held as data addresses, so that a report can be drawn to a canvas and saved. */
export const reportImages = Object.fromEntries(
  Object.entries(files).map(([file, address]) => [file.replace(/^.*\/|\.svg$/g, ''), address]),
) as Record<ReportImage, string>
