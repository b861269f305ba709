import { bytesToNumberBE } from '@noble/curves/utils.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { explainLateRefusal } from '#core/bridge-builders/late-refusal.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { UnexpectedHttpAnswer } from '#core/network/network-errors.ts'
import { askProxy, fetchLastBlock } from '../node/proxy.ts'
import { hashSigned } from './encode-transaction.ts'

export async function broadcast(
  { currencyId, logger }: CoinApiContext,
  signed: string,
): Promise<string> {
  const data = hexToBytes(signed)
  const path = '/v0/submitRawTransaction'
  const { submissionId } = await askProxy<{ submissionId?: string }>(
    currencyId,
    path,
    {},
    { data },
  ).catch(explainExpiry(currencyId, readExpiry(data)))
  if (!submissionId) throw new UnexpectedHttpAnswer('The service does not name the transaction')
  const hash = hashSigned(signed)
  if (submissionId !== hash) logger('concordium', `${hash} is called ${submissionId}`)
  return hash
}

/** For `catch`. What is sent ends at a time, not at a height: in seconds. */
export const explainExpiry = (currencyId: string, expiry: number) =>
  explainLateRefusal(
    { validUntilHeight: expiry },
    { getHeight: async () => (await fetchLastBlock(currencyId)).time.getTime() / 1000 },
  )

/** In seconds. Before it come the signature, the sender, three numbers. */
const EXPIRY_BEGINS = 123

const readExpiry = (signed: Uint8Array): number =>
  Number(bytesToNumberBE(signed.subarray(EXPIRY_BEGINS, EXPIRY_BEGINS + 8)))
