import { expect, test } from 'vitest'
import type { Page } from '#core/model/coin-api.ts'
import { readAllPages, readInTurn } from './history-pages.ts'

/** The cursor is the next item, which may hold anything. */
const pagesOf =
  (...items: string[]) =>
  async (cursor?: string): Promise<Page<string>> => {
    const index = cursor === undefined ? 0 : items.indexOf(cursor)
    const next = items[index + 1]
    return { items: items.slice(index, index + 1), ...(next && { next }) }
  }

test('a list whose pages never end fails, though its names may repeat', async () => {
  const serve = (last: number, nameOf: (page: number) => bigint) =>
    readAllPages(async (page = '1') => ({
      items: Number(page) % 3 === 0 ? [] : [{ value: nameOf(Number(page)) }],
      ...(Number(page) < last && { next: String(Number(page) + 1) }),
    }))
  await expect(serve(500, () => 5n)).rejects.toThrow('for ever')
  expect(await serve(500, page => BigInt(page >> 3))).toHaveLength(334)
})

test('several lists are read one after the other, whatever their cursors look like', async () => {
  const read = readInTurn(pagesOf('a', '1 b'), pagesOf(), pagesOf('1', 'a'))
  expect(await readAllPages(read)).toEqual(['a', '1 b', '1', 'a'])
  expect(await read('0 1 b')).toEqual({ items: ['1 b'], next: '1' })
})
