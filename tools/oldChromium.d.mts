/**
 * The path is set even where nothing is installed; `runsOldChromium` tells whether the machine
 * fits.
 */
export const oldChromium: string
export const runsOldChromium: boolean
export function installOldChromium(): void
