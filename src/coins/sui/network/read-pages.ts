import { isErrorNamed, toError } from '#core/errors/typed-error.ts'
import { log } from '#core/log/log.ts'

type Page<Item> = { items: Item[]; hasNextPage: boolean; cursor: string | null }

const MAX_PAGES = 100

/** Reads a list to its end. Where a cursor has expired on the way, it starts over once. */
export async function readPages<Item>(
  source: string,
  readPage: (cursor: string | null) => Promise<Page<Item>>,
): Promise<Item[]> {
  try {
    return await walk(source, readPage)
  } catch (error) {
    if (!isExpiredCursor(error)) throw error
    log('warn', 'sui-graphql:cursor-expired', { source, retry: 1 })
    return walk(source, readPage)
  }
}

async function walk<Item>(
  source: string,
  readPage: (cursor: string | null) => Promise<Page<Item>>,
): Promise<Item[]> {
  const items: Item[] = []
  let cursor: string | null = null
  for (let count = 0; count < MAX_PAGES; count++) {
    const page = await readPage(cursor)
    items.push(...page.items)
    if (!page.hasNextPage || !page.cursor) return items
    cursor = page.cursor
  }
  throw new Error(
    `sui: the ${source} exceeded ${MAX_PAGES} pages: the node may misreport their end`,
  )
}

const isExpiredCursor = (error: unknown): boolean =>
  !isErrorNamed(error, 'NetworkDown') &&
  /cursor.*(expired|outside|out of range|too old)/i.test(toError(error).message)
