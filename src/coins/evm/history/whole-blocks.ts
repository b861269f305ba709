import type { Logger } from '../config.ts'
import type { ScanPage, ScanRecord } from './scan-lists.ts'

const DEFAULT_MOST_PAGES = 10

export type WholeBlocks = {
  records: ScanRecord[]
  /** Nothing follows. */
  isDone: boolean
  /** The last block that was read, to its end; 0 when there is none. */
  boundBlock: number
}
type FetchPage = (page: number, limit?: number) => Promise<ScanPage>
type Options = { limit?: number; maxBoundaryExhaustionPages?: number; logger: Logger }

/** One record more than asked for tells whether a page ends inside a block. Then the rest is read. */
export async function fetchWithBoundaryExhaustion(
  fetchPage: FetchPage,
  { limit, maxBoundaryExhaustionPages: mostPages = -1, logger }: Options,
): Promise<WholeBlocks> {
  const size = limit && limit + 1
  const { records, served } = await fetchPage(1, size)
  const end = (isDone: boolean) => ({
    records,
    isDone,
    boundBlock: records.at(-1)?.blockNumber ?? 0,
  })
  if (!size || served < size) return end(true)
  let boundBlock = records.at(-1)?.blockNumber
  if (records.length > 1 && records.at(-2)?.blockNumber !== boundBlock) {
    records.pop()
    return end(false)
  }

  const budget = mostPages >= 0 ? Math.floor(mostPages) : DEFAULT_MOST_PAGES
  for (let page = 2; ; page++) {
    const latest = await fetchPage(page, size)
    // Nothing of the first page could be read.
    boundBlock ??= latest.records[0]?.blockNumber
    const rest = latest.records.filter(({ blockNumber }) => blockNumber === boundBlock)
    records.push(...rest)
    const isLast = latest.served < size
    const isWhole = rest.length === latest.records.length
    if (isLast || !isWhole) return end(isLast && isWhole)
    if (page > budget) {
      const message =
        'EVM getOperations: boundary block exhaustion hit the page budget, some operations at this height may be missing'
      logger('warn', message, { boundBlock, pages: page, limit })
      return end(false)
    }
  }
}
