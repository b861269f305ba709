import { useEffect, useState } from 'react'
import { getCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import type { CurrencyUri } from '#core/currencies/payment-request.ts'
import { shortAddress } from '#core/display/truncate-middle.ts'
import { defineError } from '#core/errors/typed-error.ts'
import type { AccountLike } from '#core/model/account.ts'

/** A payment link wants something else than the account holds. */
export const OtherAssetRequested = defineError<{ asset: string }>('OtherAssetRequested')

type Request = Partial<Pick<CurrencyUri, 'currency' | 'tokenAddress' | 'amount'>>

/** An address without an amount may be meant for anything: wallets show it to receive tokens, too. */
export function asksForOtherAsset(
  { currency, tokenAddress, amount }: Request,
  account: AccountLike,
): boolean {
  if (!currency) return false
  const own = account.type === 'Account' ? undefined : account.token.contractAddress
  return tokenAddress ? !own || !isSame(own, tokenAddress) : !!amount && !!own
}

/** Only hexadecimal addresses have no case of their own. */
const isSame = (one: string, other: string): boolean =>
  one === other || (/^0x/i.test(one) && one.toLowerCase() === other.toLowerCase())

/** What the link asks for, in a word. */
export function useAssetName({ currency, tokenAddress }: Request): string {
  const [found, setFound] = useState<{ tokenAddress: string; ticker: string }>()
  useEffect(() => {
    if (!currency || !tokenAddress) return
    getCryptoAssetsStore()
      .findTokenByAddressInCurrency(tokenAddress, currency.id)
      .then(token => token && setFound({ tokenAddress, ticker: token.ticker }))
      // Its address names it, too.
      .catch(() => {})
  }, [currency, tokenAddress])
  if (!tokenAddress) return currency?.ticker ?? ''
  return found?.tokenAddress === tokenAddress ? found.ticker : shortAddress(tokenAddress)
}
