import { sameId } from '@/utils/flags'
import type { Id } from './choices'

export interface TreeNode {
  id: Id
  name: string
  children: TreeNode[]
}

const levels = 3

/** The nodes of the first three levels. An empty list of children makes a leaf, and one with gaps is a record. */
export function readTree(list: object[], idKey: string, nameKey: string, level = 1): TreeNode[] {
  return list.map(item => {
    const { [idKey]: id, [nameKey]: name, children } = item as Record<string, unknown>
    return {
      id: id as Id,
      name: String(name ?? ''),
      children: level < levels ? readTree(Object.values(children ?? []), idKey, nameKey, level + 1) : [],
    }
  })
}

const leaves = (node: TreeNode): TreeNode[] => (node.children.length ? node.children.flatMap(leaves) : [node])

/** Only leaves hold ticks: a node above is ticked when all of them below it are. */
export const isTicked = (node: TreeNode, ticked: ReadonlySet<Id>) => leaves(node).every(leaf => ticked.has(leaf.id))

/** Ticks or clears the whole subtree. */
export function toggleNode(node: TreeNode, ticked: ReadonlySet<Id>): Set<Id> {
  const after = new Set(ticked)
  const on = !isTicked(node, ticked)
  leaves(node).forEach(leaf => (on ? after.add(leaf.id) : after.delete(leaf.id)))
  return after
}

/** The ticked nodes in tree order, each before those below it, without the first level's groups. */
export function tickedNodes(tree: TreeNode[], ticked: ReadonlySet<Id>, top = true): TreeNode[] {
  return tree.flatMap(node => [
    ...(isTicked(node, ticked) && !(top && node.children.length) ? [node] : []),
    ...tickedNodes(node.children, ticked, false),
  ])
}

/** The leaves that a list of ids ticks: a group is never ticked by its own id. */
export const leavesOf = (tree: TreeNode[], ids: Id[]) => {
  const known = new Set(ids)
  return new Set(
    tree
      .flatMap(leaves)
      .map(leaf => leaf.id)
      .filter(id => known.has(id)),
  )
}

const below = (nodes: TreeNode[]): TreeNode[] => nodes.flatMap(node => [node, ...below(node.children)])

/** The nodes that a field names, in tree order. It holds their ids as a list or in one text. */
export function namedNodes(tree: TreeNode[], value: unknown): TreeNode[] {
  const ids = typeof value === 'string' ? value.split(',') : [value].flat()
  return below(tree).filter(node => ids.some(id => sameId(id, node.id)))
}
