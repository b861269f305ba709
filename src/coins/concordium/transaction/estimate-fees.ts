import type { CoinApiContext, Fees, Intent } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import type { Params } from '#core/network/request-format.ts'
import { isAddress } from '../address.ts'
import { encodeCborText } from '../cbor.ts'
import { ESTIMATION_ADDRESS } from '../config.ts'
import { askProxy } from '../node/proxy.ts'
import { getMemo, toPayload } from './craft-transaction.ts'
import { findUnsignable } from './validate-intent.ts'

/** The chain's price for work follows that of the coin: only the proxy knows it. */
export async function estimateFees({ currencyId }: CoinApiContext, intent: Intent): Promise<Fees> {
  // Nothing can be asked about it. The verdict says why.
  if (findUnsignable(intent)) return { value: 0n }
  const { cost } = await askProxy<{ cost: unknown }>(currencyId, '/v0/transactionCost', {
    numSignatures: 1,
    ...describe(intent),
  })
  return { value: exactNumber.parse(cost) }
}

function describe(intent: Intent): Params {
  const memo = getMemo(intent)
  if (intent.asset.type === 'native') {
    return { type: 'simpleTransfer', ...(memo && { memoSize: encodeCborText(memo).length }) }
  }
  const recipient = isAddress(intent.recipient) ? intent.recipient : ESTIMATION_ADDRESS
  const payload = toPayload({ ...intent, recipient })
  if (payload.type !== 'token') throw new Error('Only tokens are moved by their modules')
  return {
    type: 'tokenUpdate',
    tokenId: payload.tokenId,
    listOperationsSize: payload.operations.length,
    tokenOperationTypeCount: JSON.stringify({ transfer: 1 }),
  }
}
