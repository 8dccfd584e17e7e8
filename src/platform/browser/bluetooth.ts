/*
 * Answers for Bluetooth in a browser: searching, connecting and sending fail with one message,
 * while asking for a connection or ending it does not.
 */
import type { LowEnergy, TicketPrinter } from '../services'

/**
 * `Promise<never>` fits whatever result a method promises.
 */
async function refuse(): Promise<never> {
  throw new Error('浏览器无法连接蓝牙打印机，请使用安卓应用或云打印机')
}

export const browserTicketPrinter: TicketPrinter = {
  paired: refuse,
  search: refuse,
  connect: refuse,
  isConnected: async () => false,
  disconnect: async () => undefined,
  print: refuse,
  turnOn: refuse,
}

export const browserLowEnergy: LowEnergy = {
  search: refuse,
  connect: refuse,
  write: refuse,
  close: async () => undefined,
}
