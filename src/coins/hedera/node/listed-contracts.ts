import { createAsyncCache } from '#core/async/async-cache.ts'
import {
  cryptoAssetsHeaders,
  cryptoAssetsPaths,
  readCryptoAssets,
} from '#core/crypto-assets/crypto-assets-service.ts'
import { tokenRecordSchema } from '#core/crypto-assets/token-record.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'

const LONGEST_PAGE = 1000
const recordSchema = tokenRecordSchema.pick({ id: true, contract_address: true })

/** The addresses of all tokens that live in contracts, as far as the wallet's list has them. */
export const fetchListedContracts = createAsyncCache(async (): Promise<string[]> => {
  const tokens = await readAllPages(async cursor => {
    const query = { network: 'hedera', limit: LONGEST_PAGE, cursor }
    const { records, headers } = await readCryptoAssets(cryptoAssetsPaths.tokens, recordSchema, {
      ...query,
      output: Object.keys(recordSchema.shape),
    })
    const next = headers.get(cryptoAssetsHeaders.nextCursor)
    return { items: records, ...(next && { next }) }
  })
  return tokens
    .filter(({ id }) => id.startsWith('hedera/erc20/'))
    .map(({ contract_address }) => contract_address)
})
