import { hexToBytes } from '@noble/hashes/utils.js'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { askProxy } from '../node/proxy.ts'
import { hashSigned } from './encode-transaction.ts'

export async function broadcast(
  { currencyId, logger }: CoinApiContext,
  signed: string,
): Promise<string> {
  const { submissionId } = await askProxy<{ submissionId?: string }>(
    currencyId,
    '/v0/submitRawTransaction',
    {},
    { data: hexToBytes(signed) },
  )
  const hash = hashSigned(signed)
  if (submissionId !== hash) logger('concordium', `${hash} is called ${submissionId}`)
  return hash
}
