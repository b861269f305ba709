import { useEffect, useEffectEvent, useRef } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import type { track } from '#core/analytics/track.ts'
import type { FiatCurrency, Unit } from '#core/currencies/currency.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { AssetAmount } from '#core/model/energy-rent.ts'
import type { SponsoredFeeQuote } from '../quote/use-sponsored-fee-quote.ts'
import type { SponsoredRentState } from './rent-state.ts'

type Sponsorship = {
  state: SponsoredRentState
  provider: string | undefined
  quote: SponsoredFeeQuote | null
  standardFeeFiat: BigNumber | null
  sponsoredFeeFiat: BigNumber | null
  fiatCurrency: FiatCurrency
  flowSessionId: string
  properties: object
  track: typeof track
}

/** Tells analytics how far a rent has come. */
export function useGasSponsorshipTracking(sponsorship: Sponsorship): void {
  const { state } = sponsorship
  const previous = useRef(state)
  const report = useEffectEvent((event: string) => {
    const { track, properties, flowSessionId } = sponsorship
    void track(event, {
      ...properties,
      flow_session_id: flowSessionId,
      ...describeSponsorship(sponsorship),
    })
  })
  useEffect(() => {
    const event = findEvent(previous.current, state)
    previous.current = state
    if (event) report(event)
  }, [state])
}

function findEvent(before: SponsoredRentState, now: SponsoredRentState): string | undefined {
  if (now.order && now.order.orderId !== before.order?.orderId) {
    return 'gas_sponsorship_order_created'
  }
  if (now.phase === before.phase) return undefined
  if (now.phase === 'delivered' && ['rentSignature', 'polling'].includes(before.phase)) {
    return 'gas_sponsorship_energy_delivered'
  }
  if (now.phase === 'succeeded') return 'gas_sponsorship_send_success'
  return now.phase === 'failed' ? 'gas_sponsorship_failed' : undefined
}

function describeSponsorship({ state, provider, quote, fiatCurrency, ...fiat }: Sponsorship) {
  const paid = state.rentPayment ?? (quote && { asset: quote.feeAsset, amount: quote.value })
  const savings = quote && paid && getSavings(quote, paid, fiat)
  return {
    provider,
    order_status: getOrderStatus(state),
    energy_ordered: state.energyNeeded,
    fee_amount: paid && toMainUnit(toBigNumber(paid.amount), paid.asset.unit),
    fee_currency: paid?.asset.unit?.code ?? null,
    savings_fiat: savings?.gt(0) ? toMainUnit(savings, fiatCurrency.units[0]) : null,
    fiat_currency: fiatCurrency.ticker,
    ...(state.phase === 'failed' && {
      failure_kind: state.failureKind,
      error_name: state.failureError?.name ?? null,
    }),
  }
}

function getOrderStatus({ order, phase, failureKind }: SponsoredRentState) {
  if (!order) return null
  if (phase === 'polling' || failureKind === 'delivery') return 'paid_awaiting_delivery'
  const isDelivered = phase === 'delivered' || phase === 'succeeded' || failureKind === 'transfer'
  return isDelivered ? 'delivered' : 'not_paid'
}

/** With the price of the order, which may differ a little from the quote. */
function getSavings(
  { value }: SponsoredFeeQuote,
  { amount }: AssetAmount,
  { standardFeeFiat, sponsoredFeeFiat }: Pick<Sponsorship, 'standardFeeFiat' | 'sponsoredFeeFiat'>,
): BigNumber | null {
  if (!standardFeeFiat || !sponsoredFeeFiat || value === 0n) return null
  const paidFiat = sponsoredFeeFiat.times(toBigNumber(amount)).div(toBigNumber(value))
  return standardFeeFiat.minus(paidFiat)
}

function toMainUnit(amount: BigNumber, unit: Unit | undefined): number {
  return amount.shiftedBy(-(unit?.magnitude ?? 0)).toNumber()
}
