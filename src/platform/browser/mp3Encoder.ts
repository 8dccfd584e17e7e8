/** Alone: the library's other encoder is four times as large. */
export { createMp3Encoder } from 'wasm-media-encoders'
