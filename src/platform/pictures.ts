import { platform } from './platform'

/** The path of a picture that is small enough to be sent. */
export const compress = (path: string) => platform.pictures.compress(path)
