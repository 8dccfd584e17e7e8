/*
 * Passes each request for a ticket printer through `ask` to the Android side. Text to print is
 * encoded as GB18030 and then as Base64.
 */
import { encodeGb18030 } from '../gb18030'
import type { BluetoothPrinter, TicketPrinter } from '../services'
import { toBase64 } from './base64'
import { ask } from './bridge'

export const androidTicketPrinter: TicketPrinter = {
  paired: () => ask('pairedPrinters', {}),

  async search(found, stop) {
    // Kept by address, so a printer told of again replaces its entry, and `found` gets the whole
    // list each time.
    const printers = new Map<string, BluetoothPrinter>()
    found([])
    const tell = (printer: BluetoothPrinter) =>
      found([...printers.set(printer.btAddress, printer).values()])
    const stopped = new Promise<void>((resolve) => {
      stop.addEventListener('abort', () => resolve())
    })
    // An abort ends the wait even where the request itself doesn't settle.
    await Promise.race([ask('searchPrinters', {}, tell, stop), stopped])
  },

  async connect({ btAddress }) {
    await ask('connectPrinter', { btAddress })
  },

  isConnected: async ({ btAddress }) => (await ask('connectedPrinter', {})) === btAddress,

  async disconnect() {
    await ask('disconnectPrinter', {})
  },

  async print(text) {
    await ask('print', { bytes: await toBase64(new Blob([encodeGb18030(text)])) })
  },

  async turnOn() {
    await ask('turnOnBluetooth', {})
  },
}
