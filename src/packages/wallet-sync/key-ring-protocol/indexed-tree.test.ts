import { expect, it } from 'vitest'
import { IndexedTree } from './indexed-tree.ts'

it('makes the branches on the way, and leaves the old tree as it was', () => {
  const empty = new IndexedTree<string>()
  const tree = empty.updateChild([1, 2], 'two')
  const grafted = tree.addChild([1, 5], new IndexedTree('five'))
  expect(tree.getChild(1)?.getValue()).toBeNull()
  expect(grafted.findChild([1, 2])?.getValue()).toBe('two')
  expect(grafted.findChild([1])?.getHighestIndex()).toBe(5)
  expect(tree.findChild([1, 5])).toBeUndefined()
  expect(empty.getHighestIndex()).toBe(0)
  expect(tree.addChild([], empty)).toBe(tree)
})
