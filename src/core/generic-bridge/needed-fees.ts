import type { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { NotEnoughBalance, NotEnoughGas } from '#core/errors/coin-errors.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import type { Balance, GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
import type { ChainModule } from './chain-module.ts'
import { toBigInt } from './integer-amounts.ts'
import { extendStatus, readFunds, writeAssetAmount } from './intent-status.ts'
import { getNativeBalance } from './reading/chain-balances.ts'

/** Stakes and tokens stay behind that nothing can move any more. */
export const CoinsNeededForFees = defineError('CoinsNeededForFees')

/**
 * Names the coin that a fee lacks, how much of it, and what of the account cannot pay: the texts of these
 * errors say it. Who sends everything has typed no amount that could be missing.
 */
export function explainShortage(
  module: ChainModule,
  { useAllAmount }: GenericTransaction,
  intent: Intent,
  balances: Balance[],
  status: IntentStatus,
): IntentStatus {
  const { amount } = status.errors
  const isNothingLeft = useAllAmount && isErrorNamed(amount, 'AmountRequired')
  const isTooMuch = isNothingLeft || isErrorNamed(amount, 'NotEnoughBalance')
  const isOnlyFee = isTooMuch && isFeeTooMuch(intent, balances, status)
  const nothingLeft = isNothingLeft ? new NotEnoughBalance() : undefined
  const problem = isOnlyFee ? new NotEnoughGas() : nothingLeft
  const explained = extendStatus(status, { errors: { amount: problem } })

  const fee = status.estimatedFees
  const kept = findKept(module, balances, fee)
  const missing = {
    ...nameFee(module.currency, fee),
    ...(kept > 0n && { kept: writeCoins(module.currency, kept), textContext: 'kept' }),
  }
  for (const error of Object.values(explained.errors)) {
    const isAboutFee = isErrorNamed(error, 'NotEnoughGas', 'NotEnoughParentBalanceForFees')
    if (isAboutFee) Object.assign(error, missing)
  }
  return explained
}

/**
 * Why an amount is too much, for families with a bridge of their own. `most` is what the account could pay
 * if nothing waited for a block: below the `least` that the network takes, no smaller amount would do.
 */
export function findShortage(
  currency: CryptoCurrency,
  { most, least, fee }: { most: BigNumber; least: number; fee: BigNumber },
): Error {
  if (most.lte(0)) return Object.assign(new NotEnoughGas(), nameFee(currency, toBigInt(fee)))
  return Object.assign(new NotEnoughBalance(), most.lt(least) && { textContext: 'all' })
}

const nameFee = (currency: CryptoCurrency, fee: bigint) => ({
  coin: currency.ticker,
  fee: writeCoins(currency, fee),
})

const writeCoins = ({ units }: CryptoCurrency, amount: bigint) =>
  writeAssetAmount({ unit: units[0] }, amount)

/** Whether the coins do not even pay the fee: a smaller amount would change nothing. */
function isFeeTooMuch(
  { asset }: Intent,
  balances: Balance[],
  { amount, totalSpent, estimatedFees: fee }: IntentStatus,
): boolean {
  // A token may pay it, too.
  const isPaidInCoins = asset.type === 'native' && fee > 0n && totalSpent === amount + fee
  return isPaidInCoins && readFunds({ asset }, balances).coins < fee
}

/** Stakes, and what the network wants to stay in the account. If there seems to be enough, that is all. */
function findKept(module: ChainModule, balances: Balance[], fee: bigint): bigint {
  const { balance, spendableBalance } = getNativeBalance(balances, module)
  const free = toBigInt(spendableBalance)
  return toBigInt(balance) - (free > fee ? 0n : free)
}

/** Adds a warning to a payment that leaves less than another fee, though the account still needs one. */
export function warnOfFees(
  { hooks }: Pick<ChainModule, 'hooks'>,
  { mode = 'send' }: GenericTransaction,
  intent: Intent,
  balances: Balance[],
  status: IntentStatus,
): IntentStatus {
  const { errors, warnings, totalSpent, estimatedFees } = status
  const isPayment = mode === 'send' || hooks.modes?.[mode]?.[0] === 'OUT'
  if (!isPayment || intent.asset.type !== 'native' || hooks.feeAsset) return status
  if (errors.amount || warnings.amount) return status
  const left = readFunds(intent, balances).coins - totalSpent
  const isStuck = ({ asset, stake, value }: Balance) =>
    value > 0n && (stake ? !hooks.keepsFeesForStakes : asset.type !== 'native')
  if (left >= estimatedFees || !balances.some(isStuck)) return status
  return extendStatus(status, { warnings: { amount: new CoinsNeededForFees() } })
}
