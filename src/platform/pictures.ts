import { platform } from './platform'
import type { PictureLimit } from './services'

/** The path of a picture that is small enough to be sent. */
export const compress = (path: string, limit?: PictureLimit) =>
  platform.pictures.compress(path, limit)
