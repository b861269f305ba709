import type { Asset } from '#core/model/coin-api.ts'

export const COIN: Asset = { type: 'native' }

/** The chain numbers its assets. */
export const toAsset = (assetId: string): Asset => ({ type: 'asa', assetReference: assetId })

export const getTokenIdFromAsaId = (assetId: string): string => `algorand/asa/${assetId}`

export const getAsaIdFromTokenId = (tokenId: string): string | undefined => tokenId.split('/')[2]
