export const oldChromium: string
export function installOldChromium(): void
