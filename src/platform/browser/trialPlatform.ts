import type { Platform } from '../services'
import { trialLowEnergy } from './trialLowEnergy'
import { trialMessenger } from './trialMessenger'
import { trialPrinter } from './trialPrinter'
import { trialRecorder } from './trialRecorder'

/** What a browser lacks, and the local back end plays. */
export const trialPlatform: Partial<Platform> = {
  messenger: trialMessenger,
  recorder: trialRecorder,
  ticketPrinter: trialPrinter,
  lowEnergy: trialLowEnergy,
}
