import type { Asset, CoinApiContext } from '#core/model/coin-api.ts'
import { readContractNumber } from './accounts.ts'
import { postToNode } from './ask-node.ts'

/** A token is a contract, or the chain itself knows it by a number. */
export async function getTokenDecimals(
  context: CoinApiContext,
  { type, assetReference = '' }: Asset,
): Promise<number | undefined> {
  if (type === 'trc10') return readPrecision(context, assetReference)
  const call = {
    owner: assetReference,
    contract: assetReference,
    method: 'decimals()',
    parameter: new Uint8Array(),
  }
  const decimals = await readContractNumber(context, call)
  return decimals === undefined ? undefined : Number(decimals)
}

/** Zeros are left out of answers, and nodes that do not know the token answer with nothing at all. */
async function readPrecision(context: CoinApiContext, id: string): Promise<number | undefined> {
  const path = '/wallet/getassetissuebyid'
  const token = await postToNode<{ id?: string; precision?: number }>(context, path, { value: id })
  return token.id ? (token.precision ?? 0) : undefined
}
