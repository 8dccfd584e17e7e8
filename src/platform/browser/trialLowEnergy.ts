/*
 * Plays Bluetooth Low Energy by passing searches, connections and writes on to the local back end.
 * A write names no device itself: it goes to the one that connect last stored.
 */
import { pause } from '../dialogs'
import type { LowEnergy, LowEnergyDevice, LowEnergyService } from '../services'
import { ask } from './trialPrinter'

const SEARCH_STEP = 400

let connected = ''

/** The local back end plays the label printers too. */
export const trialLowEnergy: LowEnergy = {
  async search(found, stop) {
    while (!stop.aborted) {
      for (const device of await ask<LowEnergyDevice[]>('labels/search')) {
        await pause(SEARCH_STEP)
        // The search may have been stopped during the pause.
        if (!stop.aborted) found(device)
      }
    }
  },

  async connect(deviceId) {
    // Cleared first, so that a failed connection doesn't leave writes going to the device before.
    connected = ''
    const services = await ask<LowEnergyService[]>('labels/connect', { deviceId })
    connected = deviceId
    return services
  },

  write: (service, characteristic, bytes) =>
    ask('labels/write', { deviceId: connected, service, characteristic, bytes: [...bytes] }),

  async close() {
    connected = ''
  },
}
