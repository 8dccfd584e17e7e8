let firstPlace: Element | null = null

/**
 * The second tap of a double tap is meant for what the first one hit. Where that has made room for
 * something else, as a picker does for the form beneath it, the tap hits nothing: it would else
 * save what nobody has looked at.
 */
export function dropStrayTap(event: MouseEvent) {
  const place = (event.target as Element).closest('[role=dialog], .screen')
  if (event.detail < 2) firstPlace = place
  else if (place !== firstPlace) {
    event.stopImmediatePropagation()
    event.preventDefault()
  }
}
