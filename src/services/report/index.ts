export * from './conditions'
export * from './home'
export * from './query'
export * from './sales'
