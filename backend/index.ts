import { decrpyt } from '../src/common/scramble'
import settings from '../settings/local.json' with { type: 'json' }
import { account } from './account'
import { branch } from './branch'
import { files } from './files'
import { permission } from './permission'
import { createBackend } from './server'
import { setting } from './setting'
import { usage } from './usage'

/** The local back end: one function from a request to its response. */
export const startBackend = () =>
  createBackend([account, branch, files, permission, setting, usage], decrpyt(settings.signingKey))
