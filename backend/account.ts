import { randomUUID } from 'node:crypto'
import { ok, type Area } from './server'

export const account: Area = {
  calls: {},
  openCalls: {
    Token: () => ok(randomUUID()),
  },
}
