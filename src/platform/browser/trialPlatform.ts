import type { Platform } from '../services'
import { trialLowEnergy } from './trialLowEnergy'
import { trialMessenger } from './trialMessenger'
import { trialPrinter } from './trialPrinter'

/** What a browser lacks, and the local back end plays. */
export const trialPlatform: Partial<Platform> = {
  messenger: trialMessenger,
  ticketPrinter: trialPrinter,
  lowEnergy: trialLowEnergy,
}
