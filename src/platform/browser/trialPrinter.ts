/*
 * Plays a ticket printer by sending each Bluetooth call to the local back end as JSON. The
 * connected printer is remembered here, and its data go along with each print.
 */
import { pause } from '../dialogs'
import { encodeGb18030 } from '../gb18030'
import { platform } from '../platform'
import type { BluetoothPrinter, TicketPrinter } from '../services'

const SEARCH_STEP = 600

let connected: BluetoothPrinter | undefined

/** The local back end plays the printers, and the radio between them and the phone. */
export const trialPrinter: TicketPrinter = {
  paired: () => ask('paired'),

  async search(found, stop) {
    const printers = await ask<BluetoothPrinter[]>('search')
    // The list grows by one printer at each step, beginning with none: two printers give lists of
    // 0, 1 and 2, with 600 ms after each.
    for (let count = 0; count <= printers.length && !stop.aborted; count++) {
      found(printers.slice(0, count))
      await pause(SEARCH_STEP)
    }
  },

  async connect(printer) {
    await ask('connect', printer)
    // Only once the back end has agreed; if it refuses, the printer before stays the connected
    // one.
    connected = printer
  },

  isConnected: async ({ btAddress }) => connected?.btAddress === btAddress,

  async disconnect() {
    connected = undefined
  },

  // Spread into a plain array, since JSON would write a typed array as an object with numbered
  // keys.
  print: (text) => ask('print', { ...connected, bytes: [...encodeGb18030(text)] }),

  turnOn: () => ask('turnOn'),
}

/** What the phone's Bluetooth does, in the local back end. */
export async function ask<T>(call: string, params = {}): Promise<T> {
  const { body } = await platform.http.send({
    url: `/backend/printers/bluetooth/${call}`,
    method: 'POST',
    headers: { 'content-type': 'application/json' },
    body: JSON.stringify(params),
    timeout: 10_000,
  })
  const { Code, Message, Data } = JSON.parse(body) as { Code: number; Message: string; Data: T }
  // The back end reports its failures in the body, so this code decides and not the HTTP status.
  if (Code !== 0) throw new Error(Message)
  return Data
}
