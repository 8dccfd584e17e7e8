/*
 * Sends a first click to `#confirm` and a second, with a `detail` of 2, to the target of each
 * case, then checks which of them reach a listener on the body.
 */
import { expect, test } from 'vitest'
import { dropStrayTap } from './strayTaps'

test.each([
  ['another screen', '#form', []],
  ['a dialog that has opened', '#ask', []],
  ['the same screen, as where goods are counted', '#other', ['other']],
])('the second tap of a double tap on %s', (_, target, heard) => {
  document.body.innerHTML = `
    <section class="screen"><button id="form"></button></section>
    <section class="screen"><button id="confirm"></button><button id="other"></button>
      <div role="dialog"><button id="ask"></button></div>
    </section>`
  const taps: string[] = []
  document.body.addEventListener('click', ({ target: hit }) => taps.push((hit as Element).id))
  const tap = (selector: string, detail: number) =>
    document
      .querySelector(selector)
      ?.dispatchEvent(new MouseEvent('click', { bubbles: true, cancelable: true, detail }))

  // Capturing on the window comes before the body's listener, so a click dropped here never gets
  // into `taps`.
  addEventListener('click', dropStrayTap, true)
  tap('#confirm', 1)
  tap(target, 2)
  removeEventListener('click', dropStrayTap, true)
  expect(taps).toEqual(['confirm', ...heard])
})
