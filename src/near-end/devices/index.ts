export * from './current-device-store'
export * from './product-lookups'
export * from './product-types'
export * from './status'
