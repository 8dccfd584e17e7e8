/** Where a finger touched the window, in pixels: from here a piece flies into the cart. */
export interface Tap {
  touches: { clientX: number; clientY: number }[]
  /** Address of the picture that flies, in place of the app's own. */
  currentTarget?: { dataset: { img?: string } }
}

export const tapOf = ({ clientX, clientY }: MouseEvent): Tap => ({
  touches: [{ clientX, clientY }],
})
