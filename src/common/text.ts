export function filterEmoji(text: string | null | undefined): string {
  return text ?? ''
}
