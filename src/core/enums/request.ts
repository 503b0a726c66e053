/**
 * Fixed values that go with HTTP requests: kinds of app, content types, a tenant code and success
 * statuses.
 */
export const AppType = {
  App: 'app',
  Pad: 'pad',
  Web: 'web',
} as const
export type AppType = (typeof AppType)[keyof typeof AppType]

export const GrayType = {
  Blue: 'blue',
  Green: 'green',
} as const
export type GrayType = (typeof GrayType)[keyof typeof GrayType]

/**
 * A header may carry parameters, as in 'application/json; charset=utf-8', which a test for
 * equality misses.
 */
export const ContentType = {
  APPLICATION_X_WWW_FORM_URLENCODEED: 'application/x-www-form-urlencoded',
  MULTIPART_FORM_DATA: 'multipart/form-data',
  APPLICATION_JSON: 'application/json',
  TEXT_XML: 'text/xml',
} as const
export type ContentType = (typeof ContentType)[keyof typeof ContentType]

/**
 * Text because of the leading zeros: as a number it would be 1.
 */
export const TenantCode = {
  SOLVANE: '000001',
} as const
export type TenantCode = (typeof TenantCode)[keyof typeof TenantCode]

/**
 * Stands for 200 alone; other 2xx statuses such as 204 don't equal it.
 */
export const HttpStatus = {
  OK: 200,
} as const
export type HttpStatus = (typeof HttpStatus)[keyof typeof HttpStatus]

export const HttpSuccessStatus = {
  SUCCESS: 200,
} as const
export type HttpSuccessStatus = (typeof HttpSuccessStatus)[keyof typeof HttpSuccessStatus]
