import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { AccountInfo, Asset, CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { isAddress, isPublicKey } from './address.ts'
import { getBalance } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import {
  fetchAccountsOfKey,
  fetchLastBlock,
  fetchNonce,
  fetchToken,
  isKnown,
} from './node/proxy.ts'
import { broadcast } from './transaction/broadcast.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { encodeSigned, hashSigned } from './transaction/encode-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const concordiumApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: ({ currencyId }) => fetchLastBlock(currencyId),
  getBalance: withoutOptions(getBalance),
  listOperations,
  getAccountInfo,
  getNextSequence: ({ currencyId }, address) => fetchNonce(currencyId, address),
  getTokenDecimals,
  validateAddress: (_context, address) => isAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, [signature = '']) => encodeSigned(unsigned, signature),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction: ({ currencyId }, hash) => isKnown(currencyId, hash),
}

/** A key without an account stands for itself until somebody opens one. */
async function getAccountInfo(
  { currencyId }: CoinApiContext,
  address: string,
): Promise<AccountInfo> {
  if (!isPublicKey(address)) return { type: 'concordium', address }
  const [opened] = await fetchAccountsOfKey(currencyId, address)
  return opened ? { type: 'concordium', address: opened } : { type: 'none' }
}

async function getTokenDecimals(
  { currencyId }: CoinApiContext,
  { assetReference }: Asset,
): Promise<number | undefined> {
  if (!assetReference) return undefined
  return (await fetchToken(currencyId, assetReference))?.tokenState.decimals
}
