import { scanCode, scanEvent, type ScanEvent } from '@/bll/scan'

/** What every scan button tells its screen. */
export interface ScanTapEvents {
  /** The full-screen camera has read a code. */
  scan: [event: ScanEvent]
  /** The screen is to open its in-page camera. */
  onScan: []
  /** Follows every tap at once, before a code is read. */
  onClick: []
}

interface Emit {
  (name: 'scan', event: ScanEvent): void
  (name: 'onScan'): void
  (name: 'onClick'): void
}

export function tapScan(halfScreenScan: boolean, emit: Emit) {
  if (halfScreenScan) emit('onScan')
  else void scanCode().then((code) => code && emit('scan', scanEvent(code)))
  emit('onClick')
}
