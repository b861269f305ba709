import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { Asset, CoinApiContext, GenericBridgeHooks } from '#core/model/coin-api.ts'
import { findToken, type IndexedToken } from './node/ask-indexer.ts'

/** One contract may have many tokens, each with a number. */
const split = (reference: string): [contract: string, tokenId: string] => {
  const [contract = '', tokenId = '0'] = reference.split(':')
  return [contract, tokenId]
}

export function toAsset(token: IndexedToken, owner: string): Asset {
  const { contract, tokenId, standard, metadata } = token
  const name = metadata?.name || contract.alias || ''
  const code = metadata?.symbol || contract.alias || ''
  const magnitude = Number.parseInt(metadata?.decimals ?? '0', 10)
  return {
    type: standard,
    assetReference: `${contract.address}:${tokenId ?? '0'}`,
    assetOwner: owner,
    ...(contract.alias && { name: contract.alias }),
    ...(name && code && Number.isFinite(magnitude) && { unit: { magnitude, name, code } }),
  }
}

export const tezosTokenHooks: Required<
  Pick<GenericBridgeHooks, 'getTokenFromAsset' | 'getAssetFromToken'>
> = {
  getTokenFromAsset: async ({ assetReference }) => {
    if (!assetReference) return undefined
    const [contract, tokenId] = split(assetReference)
    return getCryptoAssetsStore().findTokenByAddressInCurrency(contract, 'tezos', tokenId)
  },
  getAssetFromToken: ({ tokenType, contractAddress, tokenIdentifier }, owner) =>
    tokenIdentifier
      ? {
          type: tokenType,
          assetReference: `${contractAddress}:${tokenIdentifier}`,
          assetOwner: owner,
        }
      : undefined,
}

export type TokenFacts = {
  contract: string
  tokenId: string
  /** Contracts of the older kind have one token each, and take their calls in another form. */
  isOlder: boolean
  decimals: number | undefined
}

export async function readToken(
  context: CoinApiContext,
  { assetReference = '' }: Asset,
): Promise<TokenFacts> {
  const [contract, tokenId] = split(assetReference)
  const found = await findToken(context, contract, tokenId)
  if (!found) throw new Error(`The chain has no token ${assetReference}`)
  const decimals = Number.parseInt(found.metadata?.decimals ?? '', 10)
  return {
    contract,
    tokenId,
    isOlder: found.standard === 'fa1.2',
    decimals: Number.isFinite(decimals) ? decimals : undefined,
  }
}
