import { afterEach, expect, test, vi } from 'vitest'
import { answerNode, context } from '../testing/answer-node.ts'
import { listOperations } from './list-operations.ts'

afterEach(() => vi.unstubAllGlobals())

/** So old that the node has forgotten what they did. */
const list = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    signature: `${first - index}`,
    slot: first - index,
  }))

function serve(findPage: (before: number) => object[]) {
  const getSignaturesForAddress = vi.fn((_address: string, { before = 2500 }) =>
    findPage(Number(before)),
  )
  const getTransaction = vi.fn(() => null)
  const getTokenAccountsByOwner = () => ({ value: [] })
  answerNode({}, { getSignaturesForAddress, getTransaction, getTokenAccountsByOwner })
  return { getSignaturesForAddress, getTransaction }
}

test('a long history is listed once, however many pages are read of it', async () => {
  const node = serve(before => list(before - 1, Math.min(1000, before)))
  const first = await listOperations(context, 'me', { minHeight: 300 })
  const second = await listOperations(context, 'me', { minHeight: 300, cursor: first.next ?? '' })
  expect([first.next, second.next]).toEqual(['2300', '2100'])
  expect(node.getSignaturesForAddress).toHaveBeenCalledTimes(3)
  expect(node.getTransaction).toHaveBeenCalledTimes(400)
})

test('a node that goes round in circles is not followed', async () => {
  serve(() => list(2500, 1000))
  await expect(listOperations(context, 'me', { minHeight: 0 })).rejects.toThrow('served twice')
})
