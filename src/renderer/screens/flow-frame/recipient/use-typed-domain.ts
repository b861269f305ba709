import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { isError, isLoaded } from '#core/domain-names/domain-cache.ts'
import { getRegistriesForDomain } from '#core/domain-names/registries.ts'
import { useDomain } from '#core/domain-names/use-domain.tsx'
import type { DomainResolution } from '#core/model/transaction.ts'

export type TypedDomain = {
  /** The network has names. */
  isOffered: boolean
  /** A name was typed, not an address. */
  isName: boolean
  isPending: boolean
  resolution?: DomainResolution | undefined
  error?: Error | undefined
}

/** What the network's name service knows of a typed name or address. */
export function useTypedDomain(text: string, currency: CryptoCurrency): TypedDomain {
  const isOffered = sendFeatures.supportsDomain(currency)
  const state = useDomain(isOffered ? text : '')
  return {
    isOffered,
    isName: isOffered && getRegistriesForDomain(text).length > 0,
    isPending: !isLoaded(state) && !isError(state),
    resolution: isLoaded(state) ? state.resolutions[0] : undefined,
    error: isError(state) ? state.error : undefined,
  }
}
