import type { ChainOperation, Page } from '#core/model/coin-api.ts'

/** A chain that goes on beyond this has lost its way: nobody can wait for the rest. */
const MAX_PAGES = 1000

/** A service that looks at no cursor gives its first page for ever. */
const MAX_REPEATED_PAGES = 10

type ReadPage<Item> = (cursor: string | undefined) => Page<Item> | Promise<Page<Item>>

/**
 * Follows the cursors to the last page. Nothing is returned unless everything was read. The first item
 * tells one page from another: whoever collects something on the way still hands that one over.
 */
export async function readAllPages<Item>(
  readPage: ReadPage<Item>,
  signal?: AbortSignal,
): Promise<Item[]> {
  const items: Item[] = []
  const cursors = new Set<string>()
  let cursor: string | undefined
  let firstItem = ''
  let repeated = 0
  do {
    signal?.throwIfAborted()
    const page = await readPage(cursor)
    for (const item of page.items) items.push(item)
    if (page.items.length > 0) {
      const first = toText(page.items[0])
      // Lists that are read in turn may begin with the same movement.
      repeated = first === firstItem ? repeated + 1 : 0
      if (repeated === MAX_REPEATED_PAGES) throw new Error('The same page is served for ever')
      firstItem = first
    }
    cursor = page.next
    if (!cursor) return items
    if (cursors.has(cursor)) throw new Error(`The page after "${cursor}" was served twice`)
    cursors.add(cursor)
  } while (cursors.size < MAX_PAGES)
  throw new Error(`The list did not end after ${MAX_PAGES} pages`)
}

const toText = (item: unknown): string =>
  JSON.stringify(item, (_key, value) => (typeof value === 'bigint' ? String(value) : value)) ?? ''

/**
 * Makes one list of several: each is read to its end before the next begins. What belongs to one
 * transaction may lie pages apart, and is joined all the same.
 */
export function readInTurn<Item>(...lists: ReadPage<Item>[]): ReadPage<Item> {
  return async (cursor = '0') => {
    const [place = '', ...rest] = cursor.split(' ')
    const index = Number(place)
    const list = lists[index]
    if (!list) throw new Error(`No list has the page "${cursor}"`)
    const { items, next } = await list(rest.join(' ') || undefined)
    if (next) return { items, next: `${index} ${next}` }
    return index + 1 < lists.length ? { items, next: `${index + 1}` } : { items }
  }
}

/**
 * Each movement once. Where a cursor counts items, a transaction that arrives during the walk pushes
 * the last items of one page into the next.
 */
export function dropRepeatedOperations(items: ChainOperation[]): ChainOperation[] {
  const seen = new Set<string>()
  return items.filter(({ id, type, value, asset, senders, recipients, tx, details }) => {
    const { talisoOpType, assetAmount, internal } = details ?? {}
    const token = [asset.assetReference, asset.assetOwner, talisoOpType, assetAmount]
    const key = [tx.hash, id, type, value, senders, recipients, internal, ...token].join(' ')
    return seen.size !== seen.add(key).size
  })
}
