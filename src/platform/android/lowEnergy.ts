/*
 * Passes what is done with low-energy devices on to the phone, with bytes in base64 because
 * messages are JSON texts.
 */
import type { LowEnergy } from '../services'
import { ask, search } from './bridge'

export const androidLowEnergy: LowEnergy = {
  search: (found, stop) => search('searchDevices', found, stop),
  connect: (deviceId) => ask('connectDevice', { deviceId }),

  async write(service, characteristic, bytes) {
    // Each byte becomes one character, as btoa needs: 72 and 105 give 'SGk='.
    const piece = btoa(String.fromCharCode(...bytes))
    await ask('writeToDevice', { service, characteristic, bytes: piece })
  },

  async close() {
    await ask('closeDevice', {})
  },
}
