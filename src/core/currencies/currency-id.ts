import { z } from 'zod'

/** A text that parsing trims and that must keep at least one character. */
export const NonEmptyTrimmedString = z.string().trim().min(1)

export const CryptoCurrencyId = z.string().min(1).brand('CryptoCurrencyId')
export type CryptoCurrencyId = z.infer<typeof CryptoCurrencyId>

/** `<network>/<token type>/<name>`, where the network is a crypto currency's id. */
export const TokenCurrencyId = z.string().min(1).brand('TokenCurrencyId')
export type TokenCurrencyId = z.infer<typeof TokenCurrencyId>

export function parseCurrencyId(value: unknown): CryptoCurrencyId {
  return CryptoCurrencyId.refine(id => !id.includes('/'), 'not a currency id').parse(value)
}

export function parseTokenId(value: unknown): TokenCurrencyId {
  return TokenCurrencyId.refine(id => /^[^/]+\/./.test(id), 'not a token id').parse(value)
}
