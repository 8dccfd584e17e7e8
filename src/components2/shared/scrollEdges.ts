type Edge = 'upper' | 'lower'

const NEAR = 10

/** For the scroll events of a list: tells each time that it comes to its upper or lower end. */
export function scrollEdges(tell: (edge: Edge) => void) {
  let edge: Edge | undefined = 'upper'
  return ({ target }: Event) => {
    const { scrollTop, scrollHeight, clientHeight } = target as HTMLElement
    const last = edge
    edge = undefined
    if (scrollHeight - clientHeight - scrollTop <= NEAR) edge = 'lower'
    else if (scrollTop <= NEAR) edge = 'upper'
    if (edge && edge !== last) tell(edge)
  }
}
