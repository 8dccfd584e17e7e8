import { h, type Component } from 'vue'
import type { Count } from '@/bll/product'
import LineMemoInput from './LineMemoInput.vue'

/** The inputs of a quantity, for dialogs whose memo stays while boxes are counted. */
export const besideMemo = (quantity: Component) => (props: { count: Count }) => [
  h(quantity, props),
  props.count.showBoxesCount ? h(LineMemoInput, props) : undefined,
]
