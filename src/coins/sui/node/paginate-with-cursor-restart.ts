import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import { log } from '#core/log/log.ts'

type Page<Item> = { items: Item[]; hasNextPage: boolean; cursor: string | null }

/** Reads a list to its end. Where a cursor has expired on the way, it starts over once. */
export async function paginateWithCursorRestart<Item>(
  source: string,
  readPage: (cursor: string | null) => Promise<Page<Item>>,
): Promise<Item[]> {
  const walk = () =>
    readAllPages(async last => {
      const { items, hasNextPage, cursor } = await readPage(last ?? null)
      return { items, ...(hasNextPage && cursor && { next: cursor }) }
    })
  try {
    return await walk()
  } catch (error) {
    if (!isExpiredCursor(error)) throw error
    log('warn', 'sui-graphql:cursor-expired', { source, retry: 1 })
    return walk()
  }
}

const isExpiredCursor = (error: unknown): boolean =>
  !isErrorNamed(error, 'NetworkDown') &&
  /cursor.*(expired|outside|out of range|too old)/i.test(toError(error).message)
