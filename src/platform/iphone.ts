export const isIphone = () => navigator.userAgent.includes('iPhone')

/**
 * Lets the app end where the keyboard begins. On iPhones that only covers the page, and Safari moves
 * the page up until the field shows.
 */
export function stayAboveKeyboard(view: VisualViewport) {
  let height = 0

  function fit() {
    // Somebody who zooms in sees less of a page that is as high as before, but for some rounding.
    const left = view.height * view.scale
    if (Math.abs(left - height) > 1) {
      height = left
      document.documentElement.style.setProperty('--dvh', `${height / 100}px`)
      // Other browsers tell this themselves.
      window.dispatchEvent(new Event('resize'))
    }
    if (view.scale === 1) window.scrollTo(0, 0)
  }
  fit()
  view.addEventListener('resize', fit)
  view.addEventListener('scroll', fit)
}
