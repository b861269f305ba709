import { BigNumber } from '#core/amounts/big-number.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import type { AssetAmount, EnergyRentOrder, RentOrderRejection } from '#core/model/energy-rent.ts'
import { TronInvalidPayloadError } from '../../errors.ts'
import { withLength } from '../broadcast.ts'
import { checkRentPayment } from './check-payment.ts'
import { EnergyRentError } from './rent-errors.ts'
import type { TronRentRequest } from './rent-offer.ts'
import { type PlacedOrder, placeRentOrder, type RentTransaction } from './rent-service.ts'
import { type RentSettings, readRentSettings } from './rent-settings.ts'
import { isUsdt, USDT_TRC20, usdtToBaseUnits } from './usdt.ts'

export type TronRentOrder = EnergyRentOrder & PlacedOrder

/** What is refused here is never signed, so nobody pays for it. */
export async function placeCheckedOrder(
  context: CoinApiContext,
  request: TronRentRequest,
): Promise<TronRentOrder> {
  const settings = await readRentSettings(context)
  const order = await placeRentOrder(settings, request)
  try {
    return { ...order, paymentExpiresAt: checkOrder(order, request, settings) }
  } catch (error) {
    const { rule } = error as { rule?: string }
    const data = { rule, orderId: order.orderId }
    context.logger('tron/energyRent', 'rent payment rejected before signing', data)
    throw error
  }
}

function checkOrder(
  order: PlacedOrder,
  { payerAddress, maxPayCoinAmt, maxPayCoinCode }: TronRentRequest,
  { payees, costCap }: RentSettings,
): number {
  const { orderId, payCoinCode, payCoinAmt } = order
  if (payCoinCode.toUpperCase() !== maxPayCoinCode) {
    throw new EnergyRentError(
      `Energy-rent order is priced in ${payCoinCode}, but ${maxPayCoinCode} was approved`,
      { rule: 'payCoin', orderId },
    )
  }
  const price = usdtToBaseUnits(payCoinAmt)
  if (price === undefined) {
    const message = `Cannot verify energy-rent cost: order returned "${payCoinAmt}"`
    throw new EnergyRentError(message, { rule: 'ceiling', orderId })
  }
  if (new BigNumber(payCoinAmt).gt(maxPayCoinAmt)) {
    throw new EnergyRentError(
      `Energy-rent order costs ${payCoinAmt}, above the approved ${maxPayCoinAmt}`,
      {
        rule: 'ceiling',
        orderId,
        // The user may agree to this one, too.
        ...(price <= costCap && { payCoinAmt: String(payCoinAmt) }),
      },
    )
  }
  return checkRentPayment(order, { payerAddress, payees, price })
}

export function classifyRentOrderError(error: unknown): RentOrderRejection | null {
  if (isErrorNamed(error, 'EnergyRentInsufficientBalance')) return { reason: 'insufficientBalance' }
  if (!isErrorNamed(error, 'EnergyRentError')) return null
  const { rule, payCoinAmt = '' } = error as InstanceType<typeof EnergyRentError>
  const amount = rule === 'ceiling' ? usdtToBaseUnits(payCoinAmt) : undefined
  if (amount === undefined) return null
  return { reason: 'priceAboveApproved', offered: { asset: { ...USDT_TRC20 }, amount } }
}

/** What is set aside until the chain lists the payment. */
export function getRentPayment({ payCoinCode, payCoinAmt }: TronRentOrder): AssetAmount {
  const amount = isUsdt(payCoinCode) ? usdtToBaseUnits(payCoinAmt) : undefined
  if (amount !== undefined) return { asset: { ...USDT_TRC20 }, amount }
  throw new EnergyRentError(`Cannot reserve an energy-rent payment of ${payCoinAmt} ${payCoinCode}`)
}

/** `combined` is the transaction with its signature, as it would be sent otherwise. */
export function addSignature(transaction: RentTransaction, combined: string): RentTransaction {
  const start = withLength(transaction.raw_data_hex)
  const signature = combined.slice(start.length)
  if (!combined.startsWith(start) || !signature) {
    throw new TronInvalidPayloadError('Combined signature does not match the transaction to sign')
  }
  return { ...transaction, signature: [signature] }
}
