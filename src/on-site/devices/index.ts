export * from './current-device'
export * from './product-lookups'
export * from './product-types'
export * from './status'
