import type { CheckDetailEntry } from '@/bll/inventoryRange'

/** A category, a brand or a supplier on offer. Only categories have others below them. */
export interface RangeNode {
  entry: CheckDetailEntry
  below: RangeNode[]
}

const withBelow = (node: RangeNode): RangeNode[] => [node, ...node.below.flatMap(withBelow)]

const isAbove = (node: RangeNode, other: RangeNode) =>
  node !== other && withBelow(node).includes(other)

/**
 * The picks after a tap on a node. Whatever lies below follows it. A node above is counted whole, so
 * it stays picked only as long as nothing below is taken out.
 */
export function toggled(tree: RangeNode[], picked: Set<RangeNode>, node: RangeNode) {
  const next = new Set(picked)
  const isPicked = !picked.has(node)
  for (const one of withBelow(node)) {
    if (isPicked) next.add(one)
    else next.delete(one)
  }
  if (!isPicked) {
    for (const one of tree.flatMap(withBelow)) if (isAbove(one, node)) next.delete(one)
  }
  return next
}

/** In the order of the tree, a category before those below it. */
export const picksIn = (tree: RangeNode[], picked: Set<RangeNode>) =>
  tree
    .flatMap(withBelow)
    .filter((node) => picked.has(node))
    .map(({ entry }) => entry)
