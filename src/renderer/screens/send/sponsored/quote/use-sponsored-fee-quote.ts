import { useEffect, useState } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Currency } from '#core/currencies/currency.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import { log } from '#core/log/log.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { Asset, Intent } from '#core/model/coin-api.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { findFeeTokenAccount } from './fee-asset.ts'

/** Milliseconds after which a shown price is asked for again. */
const REFRESH_INTERVAL = 30_000

/** `value` in the fee asset, `originalValue` in the chain's coin: what the transfer costs without it. */
export type SponsoredFeeQuote = Awaited<ReturnType<EnergyRentSeam['estimateSponsoredFeeQuote']>>

type Offer = { feeAsset: Asset | null; quote: SponsoredFeeQuote | null }
type Answer = Offer & { seam: EnergyRentSeam; intent: Intent }

type Question = {
  mainAccount: Account | undefined
  seam: EnergyRentSeam | undefined
  /** Null while there is nothing to ask. */
  intent: Intent | null
  intentFailed?: boolean
  /** Keeps the price up to date. */
  refresh: boolean
  counterValueCurrency: Currency
}

export type SponsoredFeeOffer = {
  available: boolean
  quote: SponsoredFeeQuote | null
  feeAsset: Asset | null
  feeTokenAccount: TokenAccount | undefined
  standardFeeFiat: BigNumber | null
  sponsoredFeeFiat: BigNumber | null
  savingsFiat: BigNumber | null
  feeCurrencyTicker: string
  loading: boolean
}

/** Whether someone else can lend what the transfer burns, and at what price. */
export function useSponsoredFeeQuote({
  mainAccount,
  seam,
  intent,
  intentFailed = false,
  refresh,
  counterValueCurrency,
}: Question): SponsoredFeeOffer {
  const [answer, setAnswer] = useState<Answer>()
  const isAsked = seam !== undefined && !intentFailed
  // The price of another transfer is never shown, not even for one drawing.
  const isCurrent = isAsked && answer?.seam === seam && answer.intent === intent

  useEffect(() => {
    if (!seam || !intent) return
    let isStale = false
    void findOffer(seam, intent).then(offer => {
      if (!isStale) setAnswer({ ...offer, seam, intent })
    })
    return () => {
      isStale = true
    }
  }, [seam, intent])

  const feeAsset = (isAsked && answer?.seam === seam && answer.feeAsset) || null
  const quote = (isCurrent && answer?.quote) || null
  const available = feeAsset !== null

  useEffect(() => {
    if (!seam || !intent || !refresh || !available) return
    return keepUpToDate(seam, intent, quote =>
      setAnswer(latest =>
        latest?.intent === intent && latest.quote ? { ...latest, quote } : latest,
      ),
    )
  }, [seam, intent, refresh, available])

  const convert = useCalculateCountervalueCallback({ to: counterValueCurrency })
  const feeTokenAccount = findFeeTokenAccount(mainAccount, feeAsset)
  const standardFeeFiat =
    (quote && mainAccount && convert(mainAccount.currency, toBigNumber(quote.originalValue))) ??
    null
  const sponsoredFeeFiat =
    (quote && feeTokenAccount && convert(feeTokenAccount.token, toBigNumber(quote.value))) ?? null
  const savings = standardFeeFiat && sponsoredFeeFiat && standardFeeFiat.minus(sponsoredFeeFiat)
  return {
    available,
    quote,
    feeAsset,
    feeTokenAccount,
    standardFeeFiat,
    sponsoredFeeFiat,
    savingsFiat: savings?.gt(0) ? savings : null,
    feeCurrencyTicker: feeAsset?.unit?.code ?? '',
    loading: isAsked && intent !== null && !isCurrent,
  }
}

const nothingOffered: Offer = { feeAsset: null, quote: null }

async function findOffer(seam: EnergyRentSeam, intent: Intent): Promise<Offer> {
  const options = await seam.listFeeOptions(intent).catch(error => {
    log('sponsored-send', 'listFeeOptions failed', error)
    return []
  })
  const feeAsset = options.find(({ id }) => id === seam.feeOptionId)?.feeAsset
  if (!feeAsset) return nothingOffered
  try {
    return { feeAsset, quote: await seam.estimateSponsoredFeeQuote(intent) }
  } catch (error) {
    log('sponsored-send', 'sponsored fee quote failed', error)
    return nothingOffered
  }
}

/** Never asks twice at a time. The last price stays when there is no newer one. */
function keepUpToDate(
  seam: EnergyRentSeam,
  intent: Intent,
  update: (quote: SponsoredFeeQuote) => void,
): () => void {
  let isOver = false
  let isAsking = false
  async function ask() {
    if (isAsking) return
    isAsking = true
    try {
      const quote = await seam.estimateSponsoredFeeQuote(intent)
      if (!isOver) update(quote)
    } catch (error) {
      log('sponsored-send', 'sponsored fee quote refresh failed', error)
    }
    isAsking = false
  }
  const timer = setInterval(ask, REFRESH_INTERVAL)
  return () => {
    isOver = true
    clearInterval(timer)
  }
}
