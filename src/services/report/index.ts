export * from './home'
export * from './query'
export * from './sales'
