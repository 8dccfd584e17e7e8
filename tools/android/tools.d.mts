/**
 * Gives TypeScript callers the types of these exports of tools.mjs.
 */
export const JSON_CLASSES: string
export const PUBLISHED_API: string
export function cache(name: string): string
export function installProofTools(): void
export function run(program: string, ...words: string[]): string
