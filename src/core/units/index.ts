export * from './bytes'
export * from './unit-converter'
export * from './unit-text'
