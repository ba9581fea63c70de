/*
 * Ticks and clears nodes of one small tree and reads the result back through tickedNodes, which
 * lists groups as well as leaves. The sets themselves hold leaf ids only, so a group's state is
 * worked out from the leaves below it.
 */
import { expect, test } from 'vitest'
import type { Id } from './choices'
import { isTicked, leavesOf, readTree, tickedNodes, toggleNode } from './tree'

/**
 * The leaves are 111, 112, 12 and 2: an empty list of children and a missing one come to the same.
 */
const tree = readTree(
  [
    {
      id: 1,
      title: '生鲜',
      children: [
        {
          id: 11,
          title: '水果',
          children: [
            { id: 111, title: '苹果' },
            { id: 112, title: '梨' },
          ],
        },
        { id: 12, title: '蔬菜', children: [] },
      ],
    },
    { id: 2, title: '日用' },
  ],
  'id',
  'title',
)
const [fresh, daily] = tree as [(typeof tree)[0], (typeof tree)[0]]
const fruit = fresh.children[0]!
const ids = (ticked: Set<Id>) => tickedNodes(tree, ticked).map(node => node.id)

test('ticking the last leaf ticks the nodes above it, and unticking one clears them', () => {
  // toggleNode returns a new set and leaves the given one alone, so each step has to assign its
  // result.
  let ticked = leavesOf(tree, [111, 12])
  expect(ids(ticked)).toEqual([111, 12])
  ticked = toggleNode(fruit.children[1]!, ticked)
  expect(isTicked(fresh, ticked)).toBe(true)
  // Node 1 is ticked too, but a group on the first level is left out of the list.
  expect(ids(ticked)).toEqual([11, 111, 112, 12])
  ticked = toggleNode(fruit.children[0]!, ticked)
  expect(isTicked(fresh, ticked)).toBe(false)
  expect(ids(ticked)).toEqual([112, 12])
})

test('a group ticks all below it and is not reported on the first level', () => {
  const ticked = toggleNode(daily, toggleNode(fresh, new Set()))
  expect(ids(ticked)).toEqual([11, 111, 112, 12, 2])
  expect(ids(toggleNode(fresh, ticked))).toEqual([2])
})

test("a group's own id ticks nothing, and a text is not the number", () => {
  // 11 is a group, so no leaf has that id, and the set compares '2' with 2 without converting
  // either.
  expect(ids(leavesOf(tree, [11, '2']))).toEqual([])
})
