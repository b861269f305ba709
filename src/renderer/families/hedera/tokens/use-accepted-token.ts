import { calApi } from '#core/crypto-assets/tokens-api.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Operation } from '#core/model/operation.ts'

/** Which token an operation has made the account accept. */
export function useAcceptedToken({ type, extra }: Operation): TokenCurrency | undefined {
  const { associatedTokenId = '' }: { associatedTokenId?: string } = extra ?? {}
  const { currentData } = calApi.useFindTokenByAddressInCurrencyQuery(
    { contract_address: associatedTokenId, network: 'hedera' },
    { skip: !associatedTokenId || type !== 'ASSOCIATE_TOKEN' },
  )
  return currentData ?? undefined
}
