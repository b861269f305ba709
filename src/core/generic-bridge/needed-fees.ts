import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { defineError, isErrorNamed } from '#core/errors/typed-error.ts'
import type { Balance, GenericTransaction, Intent, IntentStatus } from '#core/model/coin-api.ts'
import type { ChainModule } from './chain-module.ts'
import { extendStatus, readFunds, writeAssetAmount } from './intent-status.ts'

/** Stakes and tokens stay behind that nothing can move any more. */
export const CoinsNeededForFees = defineError('CoinsNeededForFees')

/**
 * Names the coin that a fee lacks, and how much of it: the texts of these errors say both. Who sends
 * everything has typed no amount that could be missing.
 */
export function explainShortage(
  { currency }: Pick<ChainModule, 'currency'>,
  { useAllAmount }: GenericTransaction,
  status: IntentStatus,
): IntentStatus {
  const { errors, estimatedFees } = status
  const { ticker: coin, units } = currency
  const missing = { coin, fee: writeAssetAmount({ unit: units[0] }, estimatedFees) }
  for (const error of Object.values(errors)) {
    const isAboutFee = isErrorNamed(error, 'NotEnoughGas', 'NotEnoughParentBalanceForFees')
    if (isAboutFee) Object.assign(error, missing)
  }
  const isNothingLeft = useAllAmount && isErrorNamed(errors.amount, 'AmountRequired')
  return isNothingLeft
    ? extendStatus(status, { errors: { amount: new NotEnoughBalance() } })
    : status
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
