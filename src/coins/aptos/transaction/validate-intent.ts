import {
  AmountRequired,
  FeeNotLoaded,
  NotEnoughBalance,
  NotEnoughGas,
  NotEnoughParentBalanceForFees,
  StakeBelowMinimum,
} from '#core/errors/coin-errors.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import {
  buildIntentStatus,
  findRecipientError,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isValidAptosAddress } from '../address.ts'
import type { FeeParameters } from '../gas.ts'
import {
  getStakedAmountForMode,
  isTakingMode,
  type Position,
  type TakingMode,
} from '../staking/positions.ts'
import {
  MINIMUM_ADDITION,
  MINIMUM_SHARE,
  MINIMUM_STAKE,
  STAKING_RESERVE,
} from '../staking/staking-limits.ts'

/** The account cannot pay for the work that the transaction makes. */
export const GasInsufficientBalance = defineError('GasInsufficientBalance')

export const AptosShareTooSmall = defineError<{ minimumAmount: string }>('AptosShareTooSmall')
export const AptosRestTooSmall = defineError<{ minimumAmount: string }>('AptosRestTooSmall')

export function validateIntent(
  _context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const { errors } = (customFees?.parameters ?? {}) as FeeParameters
  const fee = customFees?.value ?? 0n
  const funds = readFunds(intent, balances, fee)
  const amount = intent.useAllAmount ? funds.most : intent.amount
  const amountError = findAmountError(intent, amount, funds)
  const status = buildIntentStatus({ ...intent, amount }, fee, {
    recipient: findRecipientError(intent, isValidAptosAddress(intent.recipient)),
    amount: amountError,
    // For an amount that cannot move, the chain names none.
    fees: customFees || amountError ? undefined : new FeeNotLoaded(),
    maxGasAmount: errors?.maxGasAmount ? new GasInsufficientBalance() : undefined,
  })
  return funds.isFromCoins ? status : { ...status, warnings: {}, totalSpent: fee }
}

type Funds = {
  /** The amount when everything is to move. */
  most: bigint
  /** Whether amount and fee come from the same balance. */
  isFromCoins: boolean
  canPayFee: boolean
  /** In the pool that the intent names. */
  position: Position | undefined
}

function readFunds(intent: Intent, balances: Balance[], fee: bigint): Funds {
  const { type, asset, recipient } = intent
  const coins = balances.find(one => one.asset.type === 'native' && !one.stake)?.value ?? 0n
  const position = balances.find(({ stake }) => stake?.address === recipient)?.stake?.details as
    | Position
    | undefined
  const shared = { position, canPayFee: coins >= fee }
  if (isTakingMode(type)) {
    const most = position ? getStakedAmountForMode(position, type) : 0n
    return { ...shared, most, isFromCoins: false }
  }
  if (asset.type !== 'native') {
    const token = balances.find(one => one.asset.assetReference === asset.assetReference)
    const most = positive((token?.value ?? 0n) - (token?.locked ?? 0n))
    return { ...shared, most, isFromCoins: false }
  }
  const reserve = type === 'stake' && intent.useAllAmount ? STAKING_RESERVE : 0n
  return { ...shared, most: positive(coins - fee - reserve), isFromCoins: true }
}

function findAmountError(intent: Intent, amount: bigint, funds: Funds): Error | undefined {
  const { type, asset, useAllAmount } = intent
  if (amount <= 0n) return useAllAmount ? new NotEnoughBalance() : new AmountRequired()
  if (amount > funds.most) return new NotEnoughBalance()
  if (!funds.canPayFee) {
    if (isTakingMode(type)) return new NotEnoughGas()
    return asset.type === 'native' ? new NotEnoughBalance() : new NotEnoughParentBalanceForFees()
  }
  if (isTakingMode(type)) return useAllAmount ? undefined : findShareError(intent, type, funds)
  if (type !== 'stake') return undefined
  const minimum = (funds.position?.active ?? 0n) > MINIMUM_STAKE ? MINIMUM_ADDITION : MINIMUM_STAKE
  if (amount >= minimum) return undefined
  return new StakeBelowMinimum(undefined, { minimumAmount: writeAssetAmount(asset, minimum) })
}

/** What the chain would move otherwise is not what the user has confirmed. */
function findShareError(
  { amount, asset }: Intent,
  mode: TakingMode,
  { position, most }: Funds,
): Error | undefined {
  const minimumAmount = writeAssetAmount(asset, MINIMUM_SHARE)
  const target = { unstake: position?.pendingInactive, restake: position?.active, withdraw: null }
  const there = target[mode]
  if (there !== null && (there ?? 0n) + amount < MINIMUM_SHARE) {
    return new AptosShareTooSmall(undefined, { minimumAmount })
  }
  const rest = most - amount
  if (rest === 0n || rest >= MINIMUM_SHARE) return undefined
  return new AptosRestTooSmall(undefined, { minimumAmount })
}
