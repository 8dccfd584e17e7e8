export function serveApp(root?: string): Promise<{ address: string; close: () => Promise<void> }>
