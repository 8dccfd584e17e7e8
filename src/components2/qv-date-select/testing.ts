import { nextTick } from 'vue'
import { tap } from '../shared/testing'

/** Turns the open wheels to these texts, from the year on, and confirms. */
export async function pickDay(...texts: string[]) {
  for (const [index, text] of texts.entries()) {
    const options = document.querySelectorAll('.van-picker-column')[index]?.querySelectorAll('li')
    ;[...(options ?? [])].find(({ textContent }) => textContent === text)?.click()
    await nextTick()
  }
  await tap('确定')
  await nextTick()
}
