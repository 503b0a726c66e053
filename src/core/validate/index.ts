export * from './platform'
export * from './text'
export * from './types'
export * from './version'
