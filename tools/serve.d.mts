/**
 * Call it before `serveApp` with the same root: both derive the output folder from that.
 */
export function buildApp(root?: string): Promise<void>
export function serveApp(root?: string): Promise<{ address: string; close: () => Promise<void> }>
