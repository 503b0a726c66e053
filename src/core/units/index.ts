export * from './bytes'
export * from './unit-converter'
