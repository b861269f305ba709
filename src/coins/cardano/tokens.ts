import { hexToBytes } from '@noble/hashes/utils.js'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { CardanoToken } from './account.ts'

const POLICY_ID_LENGTH = 56

/** An asset id is the policy's id and the token's own name, both in hexadecimal. */
export const getAssetId = ({ policyId, assetName }: Omit<CardanoToken, 'amount'>) =>
  policyId + assetName

export const splitAssetId = (assetId: string): Omit<CardanoToken, 'amount'> => ({
  policyId: assetId.slice(0, POLICY_ID_LENGTH),
  assetName: assetId.slice(POLICY_ID_LENGTH),
})

/** The last part of the token's id. */
export const getAssetIdOfToken = ({ id }: Pick<TokenCurrency, 'id'>): string =>
  id.split('/')[2] ?? ''

export const sumAmounts = (parts: { amount: BigNumber }[]): BigNumber =>
  parts.reduce((sum, { amount }) => sum.plus(amount), new BigNumber(0))

/** One entry for each token, in the order in which they come first. */
export function mergeTokens(tokens: CardanoToken[]): CardanoToken[] {
  const merged = new Map<string, CardanoToken>()
  for (const token of tokens) {
    const id = getAssetId(token)
    const amount = merged.get(id)?.amount.plus(token.amount) ?? token.amount
    merged.set(id, { ...token, amount })
  }
  return [...merged.values()]
}

/** As text where every byte is a visible letter, otherwise as it is. */
export function decodeAssetName(hex: string): string {
  const bytes = hexToBytes(hex)
  const isText = bytes.length > 0 && bytes.every(byte => byte >= 33 && byte <= 126)
  return isText ? String.fromCharCode(...bytes) : hex
}
