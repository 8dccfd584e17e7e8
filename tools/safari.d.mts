/**
 * Worked out once, on import, so installing later doesn't change it.
 */
export const runsSafari: boolean
export function installSafari(): void
