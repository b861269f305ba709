import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'

export type AccountIdParts = {
  type: string
  version: string
  currencyId: string
  xpubOrAddress: string
  derivationMode: string
  /** What else a family needs to know an account by, such as a viewing key. */
  customData?: string
}

/** The type of accounts that nobody owns: no chain knows them, and they stay on this machine. */
export const MADE_UP_TYPE = 'mock'

export const isMadeUpAccountId = (id: string) => id.startsWith(`${MADE_UP_TYPE}:`)

export function encodeAccountId(parts: AccountIdParts): string {
  const { type, version, currencyId, xpubOrAddress, derivationMode, customData } = parts
  const fields = [type, version, currencyId, xpubOrAddress, derivationMode]
  if (customData) fields.push(customData)
  return fields.map(field => field.replaceAll(':', '~!colons!~')).join(':')
}

export function decodeAccountId(id: string): AccountIdParts {
  if (typeof id !== 'string') throw new Error('accountId is not a string')
  const fields = id.split(':').map(field => field.replaceAll('~!colons!~', ':'))
  if (fields.length < 5) throw new Error('invalid size for accountId')
  const [type = '', version = '', currencyId = '', xpubOrAddress = '', derivationMode = ''] = fields
  const customData = fields[5]
  return {
    type,
    version,
    currencyId,
    xpubOrAddress,
    derivationMode,
    ...(customData && { customData }),
  }
}

// Dashes separate the parts of operation ids, so token ids are written without them.
const tokenIdEscapes = [
  ['-', '~!dash!~'],
  ['_', '~!underscore!~'],
] as const

export function encodeTokenAccountId(
  parentAccountId: string,
  token: Pick<TokenCurrency, 'id'>,
): string {
  const tokenId = tokenIdEscapes.reduce(
    (text, [character, written]) => text.replaceAll(character, written),
    encodeURIComponent(token.id),
  )
  return `${parentAccountId}+${tokenId}`
}

export function decodeTokenAccountId(id: string): { accountId: string; tokenId: string } {
  const [accountId, tokenId, ...rest] = id.split('+')
  if (!accountId || !tokenId || rest.length > 0) throw new Error('invalid token account id')
  const text = tokenIdEscapes.reduce(
    (text, [character, written]) => text.replaceAll(written, character),
    tokenId,
  )
  return { accountId, tokenId: decodeURIComponent(text) }
}

/** Some token ids are contract addresses: a token that no id matches is looked up by address. */
export async function resolveTokenAccountId(
  id: string,
): Promise<{ accountId: string; token: TokenCurrency | undefined }> {
  const { accountId, tokenId } = decodeTokenAccountId(id)
  const store = getCryptoAssetsStore()
  const token =
    (await store.findTokenById(tokenId)) ??
    (await store.findTokenByAddressInCurrency(tokenId, decodeAccountId(accountId).currencyId))
  return { accountId, token }
}

/** The text itself, when it is the id of an account or of a token account. */
export function parseAccountId(text: string): string {
  const accountId = text.includes('+') ? decodeTokenAccountId(text).accountId : text
  const { type, version, currencyId, xpubOrAddress } = decodeAccountId(accountId)
  if (!type || !version || !currencyId || !xpubOrAddress) throw new Error('invalid account id')
  return text
}

export function safeParseAccountId(text: string): string | undefined {
  try {
    return parseAccountId(text)
  } catch {
    return undefined
  }
}
