import { buildApp } from '../tools/serve.mjs'

/** The app is built once; each file with roads serves it with a back end of its own. */
export default () => buildApp()
