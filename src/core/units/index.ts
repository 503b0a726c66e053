export * from './text-size'
export * from './unit-converter'
