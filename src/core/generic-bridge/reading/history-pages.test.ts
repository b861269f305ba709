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

test('several lists are read one after the other, whatever their cursors look like', async () => {
  const read = readInTurn(pagesOf('a', '1 b'), pagesOf(), pagesOf('1', 'a'))
  expect(await readAllPages(read)).toEqual(['a', '1 b', '1', 'a'])
  expect(await read('0 1 b')).toEqual({ items: ['1 b'], next: '1' })
})
