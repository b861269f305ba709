import { z } from 'zod'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { mapUnits } from '#core/currencies/map-units.ts'
import { unitSchema } from '#core/currencies/unit-schema.ts'

/** A token as the crypto-assets service describes it. */
export const tokenRecordSchema = z.object({
  id: z.string(),
  name: z.string(),
  ticker: z.string(),
  /** The id of the token's chain. */
  network: z.string(),
  contract_address: z.string(),
  token_identifier: z.string().nullish(),
  units: z.tuple([unitSchema], unitSchema),
  delisted: z.boolean().optional(),
})
export type TokenRecord = z.infer<typeof tokenRecordSchema>

export const tokenRecordFields = Object.keys(tokenRecordSchema.shape)

/** Whoever makes a token names it: some turn around what is written beside it, or pass for another. */
const dropInvisible = (text: string) => text.replaceAll(/[\p{Cc}\p{Cf}]/gu, '')

export function toTokenCurrency(record: TokenRecord): TokenCurrency {
  const { id, name, ticker, units, token_identifier: tokenIdentifier, delisted } = record
  return {
    type: 'TokenCurrency',
    id,
    name: dropInvisible(name),
    ticker: dropInvisible(ticker),
    units: mapUnits(units, unit => ({
      ...unit,
      name: dropInvisible(unit.name),
      code: dropInvisible(unit.code),
    })),
    contractAddress: record.contract_address,
    ...(tokenIdentifier && { tokenIdentifier }),
    parentCurrencyId: record.network,
    tokenType: id.split('/')[1] ?? '',
    ...(delisted && { delisted }),
  }
}
