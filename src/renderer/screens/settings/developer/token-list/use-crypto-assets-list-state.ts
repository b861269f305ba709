import { useState } from 'react'
import { tokenRecordFields } from '#core/crypto-assets/token-record.ts'
import type { TokensQuery } from '#core/crypto-assets/tokens-api.ts'
import { usePaginatedTokens } from '#core/crypto-assets/use-paginated-tokens.ts'

export const families = [
  'ethereum',
  'algorand',
  'cardano',
  'hedera',
  'multiversx',
  'solana',
  'stellar',
  'sui',
  'tezos',
  'ton',
  'tron',
  'xrp',
]
export const pageSizes = ['1000', '100', '10']

type Options = { family: string; pageSize: string; fields: string[]; limit: string; ref: string }

const firstOptions: Options = {
  family: families[0] ?? '',
  pageSize: pageSizes[0] ?? '',
  fields: tokenRecordFields,
  limit: '',
  ref: '',
}

/** What the service is asked for, and what it answers. */
export function useCryptoAssetsListState(initialFamily = 'ethereum') {
  const [options, setOptions] = useState<Options>(() => ({
    ...firstOptions,
    family: families.includes(initialFamily) ? initialFamily : firstOptions.family,
  }))
  const change = (changes: Partial<Options>) => setOptions({ ...options, ...changes })
  const { fields } = options
  return {
    options,
    change,
    tokens: usePaginatedTokens(toTokensQuery(options)),
    toggleField: (field: string) =>
      change({
        fields: fields.includes(field) ? fields.filter(one => one !== field) : [...fields, field],
      }),
    reset: () => setOptions(firstOptions),
  }
}

function toTokensQuery({ family, pageSize, fields, limit, ref }: Options): TokensQuery {
  const number = limit.trim() === '' ? Number.NaN : Number(limit)
  return {
    networkFamily: family,
    pageSize: Number(pageSize),
    ...(fields.length > 0 && { output: fields }),
    ...(!Number.isNaN(number) && { limit: number }),
    ...(ref && { ref }),
  }
}
