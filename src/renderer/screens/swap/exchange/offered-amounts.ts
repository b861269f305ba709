import { bytesToHex } from '@noble/hashes/utils.js'
import { BigNumber } from '#core/amounts/big-number.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getMagnitudeAwareRate } from '#exchange/completion/swap-history-entry.ts'
import {
  NewFundResponse,
  NewSellResponse,
  NewTransactionResponse,
} from '#exchange/trade-messages/trade-messages.ts'
import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import { ExchangeType } from '#exchange/types/exchange-type.ts'

type SwapOffer = Pick<ExchangeOffer, 'exchange' | 'binaryPayload' | 'rate'>

/**
 * Smallest units of what is received for each smallest unit that is paid. As the provider has signed it
 * for the device; what the page says only counts where that cannot be read.
 */
export function getOfferedRate({ exchange, binaryPayload, rate = 0 }: SwapOffer): BigNumber {
  const { fromCurrency, toCurrency } = exchange
  try {
    const { amountToProvider, amountToWallet } = NewTransactionResponse.decode(binaryPayload)
    const offered = toNumber(amountToWallet).div(toNumber(amountToProvider))
    if (offered.isFinite()) return offered
  } catch (error) {
    appLogger.warn('the amounts of a swap could not be read', { error })
  }
  return toCurrency ? getMagnitudeAwareRate(rate, fromCurrency, toCurrency) : new BigNumber(0)
}

/**
 * What the device shows of a sale or a deposit beside the payment: the money that comes back, or whose
 * account it goes to. Nothing where the signed offer cannot be read.
 */
export function readSignedTerms({
  exchangeType,
  binaryPayload,
}: Pick<ExchangeOffer, 'exchangeType' | 'binaryPayload'>): {
  money?: { amount: BigNumber; currency: string }
  accountName?: string
} {
  try {
    if (exchangeType === ExchangeType.SELL) {
      const { outAmount, outCurrency: currency } = NewSellResponse.decode(binaryPayload)
      const amount = outAmount && toNumber(outAmount.coefficient).shiftedBy(-outAmount.exponent)
      return amount?.gt(0) && currency ? { money: { amount, currency } } : {}
    }
    if (exchangeType === ExchangeType.FUND) return NewFundResponse.decode(binaryPayload)
  } catch (error) {
    appLogger.warn('the terms of an exchange could not be read', { error })
  }
  return {}
}

const toNumber = (bytes: Uint8Array) => new BigNumber(`0x${bytesToHex(bytes) || '0'}`)
