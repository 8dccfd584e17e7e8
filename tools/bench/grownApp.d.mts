/**
 * Copies the app, adds `areas` page folders to the copy and returns its path.
 */
export function growApp(areas: number): string
