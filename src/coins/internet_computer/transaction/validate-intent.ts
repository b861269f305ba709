import { Principal } from '@icp-sdk/core/principal'
import { AmountRequired, StakeBelowMinimum } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  type Problems,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { isLedgerAccount } from '../address.ts'
import {
  ICPInvalidHotKey,
  ICPInvalidMemo,
  ICPSplitOutOfRange,
  ICPValueRequired,
} from '../errors.ts'
import { getSplitLimits, MIN_STAKE } from '../staking/neurons.ts'
import { isTransfer } from '../transaction.ts'
import type { IcpIntent, NeuronData } from './craft-transaction.ts'

export function validateIntent(
  _context: CoinApiContext,
  intent: IcpIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  // Taking a stake back costs nothing, so everything can be staked.
  const { keptFees: _, ...payment } = intent
  const { type, data } = intent
  if (!isTransfer(type)) {
    return checkIntent(payment, balances, customFees, findNeuronProblems(intent, data))
  }
  // Both ways of writing an address are right.
  const recipient = intent.recipient.toLowerCase()
  const status = checkIntent(payment, balances, customFees, {
    recipient: findRecipientError({ ...intent, recipient }, isLedgerAccount(recipient)),
    transaction: isMemo(intent.memo?.value) ? undefined : new ICPInvalidMemo(),
  })
  // The network makes no neuron of less, and keeps what was paid.
  const isTooLittle = type === 'create_neuron' && status.amount > 0n && status.amount < MIN_STAKE
  if (!isTooLittle) return status
  const minimumAmount = writeAssetAmount(intent.asset, MIN_STAKE)
  const amount = new StakeBelowMinimum(undefined, { minimumAmount })
  return { ...status, errors: { amount, ...status.errors } }
}

const LARGEST_MEMO = 2n ** 64n - 1n

const isMemo = (memo = '0'): boolean => /^\d{1,20}$/.test(memo) && BigInt(memo) <= LARGEST_MEMO

function findNeuronProblems({ type, asset }: IcpIntent, data: IcpIntent['data']): Problems {
  if (data?.type !== 'neuron') return {}
  const { fields, amount } = data
  const isPositive = (text = '') => /^\d+$/.test(text) && Number(text) > 0
  const require = (text: string | undefined): Problems => ({
    transaction: isPositive(text) ? undefined : new ICPValueRequired(),
  })
  switch (type) {
    case 'set_dissolve_delay':
      return require(fields.dissolveDelay)
    case 'increase_dissolve_delay':
      return require(fields.additionalDissolveDelay)
    case 'stake_maturity':
      return require(fields.percentageToStake)
    case 'add_hot_key':
      return { transaction: findKeyError(fields.hotKeyToAdd) }
    case 'split_neuron':
      return { amount: findSplitError(data, amount, asset) }
    default:
      return {}
  }
}

function findKeyError(text: string | undefined): Error | undefined {
  if (!text) return new ICPValueRequired()
  try {
    Principal.fromText(text)
    return undefined
  } catch {
    return new ICPInvalidHotKey()
  }
}

function findSplitError(
  { stake }: NeuronData,
  amount: bigint,
  asset: IcpIntent['asset'],
): Error | undefined {
  if (amount === 0n) return new AmountRequired()
  const { min, max } = getSplitLimits({ stake })
  if (amount >= min && amount <= max) return undefined
  return new ICPSplitOutOfRange(undefined, {
    min: writeAssetAmount(asset, min),
    max: writeAssetAmount(asset, max > 0n ? max : 0n),
  })
}
