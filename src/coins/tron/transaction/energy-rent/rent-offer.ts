import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { CoinApiContext, FeeOption } from '#core/model/coin-api.ts'
import type { EnergyRentRequest, EnergyRentSeam } from '#core/model/energy-rent.ts'
import { isTronAddress } from '../../address.ts'
import { fetchTokenBalance } from '../../history/balances.ts'
import { isContractToken, ONE_TRX_IN_SUN, type TronIntent } from '../../intent.ts'
import { fetchResources } from '../../node/accounts.ts'
import { estimateEnergy, estimateFees, priceMissingBytes } from '../estimate-fees.ts'
import {
  EnergyRentError,
  EnergyRentInsufficientBalance,
  EnergyRentNotApplicableError,
} from './rent-errors.ts'
import { fetchRentPrice, type RentTerms } from './rent-service.ts'
import { hasRentSettings, type RentSettings, readRentSettings } from './rent-settings.ts'
import { isUsdt, USDT_TRC20, usdtToBaseUnits, writeUsdt } from './usdt.ts'

export const STANDARD_FEE_OPTION_ID = 'standard'
export const TRONIFY_FEE_OPTION_ID = 'tronify'

const standard: FeeOption = { id: STANDARD_FEE_OPTION_ID }

const isSameToken = ({ asset }: TronIntent): boolean =>
  asset.assetReference === USDT_TRC20.assetReference

/** Energy can be rented for a payment in USDT that would burn TRX otherwise. */
export async function listFeeOptions(
  context: CoinApiContext,
  intent: TronIntent,
): Promise<FeeOption[]> {
  const { type, sender, recipient } = intent
  const isUsdtPayment = type === 'send' && isContractToken(intent) && isSameToken(intent)
  if (!isUsdtPayment || !isTronAddress(recipient)) return [standard]
  try {
    if (!(await hasRentSettings(context))) return [standard]
    const [energy = 0n, { energyLimit, energyUsed }] = await Promise.all([
      estimateEnergy(context, intent),
      fetchResources(context, sender),
    ])
    if (energy <= positive(energyLimit - energyUsed)) return [standard]
    return [{ id: TRONIFY_FEE_OPTION_ID, feeAsset: { ...USDT_TRC20 } }, standard]
  } catch (error) {
    context.logger('tron/listFeeOptions', 'failed, falling back to standard-only', { err: error })
    return [standard]
  }
}

type Quote = Awaited<ReturnType<EnergyRentSeam['estimateSponsoredFeeQuote']>>

export async function quoteEnergyRent(context: CoinApiContext, intent: TronIntent): Promise<Quote> {
  requirePayment(intent)
  const settings = await readRentSettings(context)
  const [terms, { value: originalValue }] = await Promise.all([
    describeTerms(context, intent, settings),
    estimateFees(context, intent),
  ])
  const { payCoinCode, payCoinAmt } = await fetchRentPrice(settings, terms)
  if (!isUsdt(payCoinCode)) {
    const message = `Tronify returned unsupported payCoinCode: ${payCoinCode}; only USDT is supported`
    throw new EnergyRentError(message)
  }
  const value = usdtToBaseUnits(payCoinAmt)
  if (value === undefined) {
    throw new EnergyRentError(`Tronify returned an invalid payCoinAmt: ${payCoinAmt}`)
  }
  if (value > settings.costCap) {
    const message = `Tronify quoted ${value} USDT base units, above the ${settings.costCap} cap`
    throw new EnergyRentError(message)
  }
  return { value, originalValue, feeAsset: { ...USDT_TRC20 } }
}

/** With the most that the order may cost. */
export type TronRentRequest = EnergyRentRequest &
  RentTerms & { maxPayCoinAmt: string; maxPayCoinCode: string }

export async function buildEnergyRentRequest(
  context: CoinApiContext,
  intent: TronIntent,
  approvedFee: bigint,
): Promise<TronRentRequest> {
  requirePayment(intent)
  if (intent.useAllAmount) {
    throw new EnergyRentNotApplicableError('Energy rent requires a resolved amount, not a max send')
  }
  if (approvedFee <= 0n) {
    throw new EnergyRentNotApplicableError('Energy rent requires the fee approved on Review')
  }
  const settings = await readRentSettings(context)
  const { costCap, rentPriceMargin } = settings
  if (approvedFee > costCap) {
    throw new EnergyRentError(
      `The approved rent of ${approvedFee} USDT base units is above the ${costCap} cap`,
    )
  }
  const { sender, amount } = intent
  const [terms, balance = 0n] = await Promise.all([
    describeTerms(context, intent, settings),
    fetchTokenBalance(context, USDT_TRC20.assetReference, sender),
  ])
  const left = balance - (isSameToken(intent) ? amount : 0n)
  if (left < approvedFee) {
    throw new EnergyRentInsufficientBalance(
      'USDT balance does not cover the transfer amount plus the energy rent',
    )
  }
  const withMargin = (approvedFee * BigInt(Math.round((1 + rentPriceMargin) * 1e6))) / 1_000_000n
  const ceiling = [costCap, left].reduce((least, one) => (one < least ? one : least), withMargin)
  return {
    ...terms,
    maxPayCoinAmt: writeUsdt(ceiling),
    maxPayCoinCode: USDT_TRC20.unit.code,
  }
}

function requirePayment(intent: TronIntent): void {
  if (intent.type !== 'send' || !isContractToken(intent)) {
    throw new EnergyRentNotApplicableError('Energy rent is only available for TRC-20 send intents')
  }
  if (!intent.recipient) throw new EnergyRentNotApplicableError('Energy rent requires a recipient')
}

/** The energy goes to whoever sends the tokens, who also pays for it. */
async function describeTerms(
  context: CoinApiContext,
  intent: TronIntent,
  { rentalDurationSeconds: durationSeconds, rentalExtraTrx: extraTrx }: RentSettings,
): Promise<RentTerms> {
  const [energy, missing] = await Promise.all([
    estimateEnergy(context, intent),
    priceMissingBytes(context, intent),
  ])
  if (!energy) throw new EnergyRentNotApplicableError('The token refuses the transfer')
  // Energy pays for no bytes: the rent would be paid, and the transfer be refused.
  if (Number(missing) > extraTrx * Number(ONE_TRX_IN_SUN)) {
    throw new EnergyRentNotApplicableError('There is no TRX for the bytes of the transfer')
  }
  const { sender } = intent
  return {
    payerAddress: sender,
    receiverAddress: sender,
    energyNeeded: Number(energy),
    durationSeconds,
    extraTrx,
  }
}
