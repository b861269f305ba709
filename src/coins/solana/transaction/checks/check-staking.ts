import {
  AmountRequired,
  InvalidAddress,
  NotEnoughBalance,
  NotEnoughGas,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import { ifTold } from '#core/network/if-told.ts'
import {
  SolanaInvalidValidator,
  SolanaStakeAlreadyDelegated,
  SolanaStakeAuthorityMissing,
  SolanaStakeBelowMinimum,
  SolanaStakeDelegateMismatch,
  SolanaStakeNotActive,
  SolanaStakeNothingToWithdraw,
  SolanaWithdrawAuthorityMissing,
} from '../../errors.ts'
import { getMemoValue } from '../../intent.ts'
import { getAccount, getBalance, getStakeMinimumDelegation } from '../../node/ask-node.ts'
import { isValidSolanaAddress } from '../../node/programs.ts'
import { getStakeAccountRent } from '../../staking/stake-accounts.ts'
import type { StakeState } from '../../staking/stake-activation.ts'
import { computeStakeWithdrawable } from '../../staking/stake-records.ts'
import { getStakingReserve } from '../../staking/staking-reserve.ts'
import { type Examination, findStake, getNativeBalance, getNativeSpendable } from './findings.ts'

type Amounts = { amount: bigint; totalSpent: bigint }
type Check = (examination: Examination) => Promise<Amounts>

export const checkStakingIntent = async (
  examination: Examination,
  currencyName: string,
): Promise<Amounts> => {
  const { intent, errors, fees } = examination
  const { type, recipient, amount } = intent
  if (recipient && !isValidSolanaAddress(recipient)) {
    errors.recipient = new InvalidAddress(undefined, { currencyName })
  }
  return checks[type]?.(examination) ?? { amount, totalSpent: fees }
}

const checks: Record<string, Check> = {
  async 'stake.createAccount'(examination) {
    const { intent, fees } = examination
    await checkVoteAccount(examination, intent.recipient)
    const { amount, rent } = await checkCreateStakeAccount(examination)
    return { amount, totalSpent: amount + fees + (intent.useAllAmount ? 0n : rent) }
  },

  async 'stake.delegate'(examination) {
    await checkDelegate(examination)
    return payFees(examination, getNativeSpendable(examination), 0n)
  },

  async 'stake.undelegate'(examination) {
    const { errors, intent } = examination
    const stake = findStake(examination, intent.recipient)
    if (stake && !isEarning(stake.state)) errors.stakeAccAddr = new SolanaStakeNotActive()
    else if (stake && !stake.details.canStake) {
      errors.stakeAccAddr = new SolanaStakeAuthorityMissing()
    }
    return payFees(examination, getNativeBalance(examination), 0n)
  },

  async 'stake.withdraw'(examination) {
    // Whatever the intent names, all that is free leaves the stake.
    const amount = await checkWithdraw(examination)
    return payFees(examination, getNativeBalance(examination), positive(amount))
  },

  async 'stake.split'(examination) {
    const { context, intent, errors } = examination
    const stake = findStake(examination, getMemoValue(intent) ?? intent.recipient)
    if (stake && !stake.details.canStake) errors.stakeAccAddr = new SolanaStakeAuthorityMissing()
    if (intent.amount <= 0n) errors.amount = new AmountRequired()
    // The new stake account needs coins of its own before it can take its part.
    const rent = (await ifTold(getStakeAccountRent(context))) ?? 0n
    const spendable = getNativeSpendable(examination) - rent
    return payFees(examination, spendable, positive(intent.amount))
  },
}

const isEarning = (state: string) => state === 'active' || state === 'activating'

function payFees({ errors, fees }: Examination, balance: bigint, amount: bigint): Amounts {
  if (fees > balance) errors.amount ??= new NotEnoughGas()
  return { amount, totalSpent: fees }
}

async function checkVoteAccount({ context, errors }: Examination, address: string): Promise<void> {
  if (!address || errors.recipient) return
  const account = await getAccount(context, address).catch(() => 'unknown' as const)
  if (account === 'unknown') return
  const isValidator = !!account && !Array.isArray(account.data) && account.data.program === 'vote'
  if (!isValidator) errors.voteAccAddr = new SolanaInvalidValidator()
}

async function checkDelegate(examination: Examination): Promise<void> {
  const { intent, errors } = examination
  const stake = findStake(examination, getMemoValue(intent))
  if (stake && !stake.details.canStake) {
    errors.stakeAccAddr = new SolanaStakeAuthorityMissing()
  }
  const voteAccount = intent.valAddress ?? intent.recipient
  // A stake that never had a validator proposes none.
  if (!voteAccount) errors.recipient = new RecipientRequired()
  await checkVoteAccount(examination, voteAccount)
  if (!stake || errors.voteAccAddr) return
  if (isEarning(stake.state)) errors.stakeAccAddr = new SolanaStakeAlreadyDelegated()
  // Only a stake that has come to rest can go to another validator.
  else if (stake.state === 'deactivating' && stake.delegate !== voteAccount) {
    errors.stakeAccAddr = new SolanaStakeDelegateMismatch()
  }
}

async function checkWithdraw(examination: Examination): Promise<bigint> {
  const { context, intent, errors } = examination
  const stake = findStake(examination, intent.recipient)
  if (!stake) return intent.amount
  const { canWithdraw, activeAmount, lockedReserve } = stake.details
  if (!canWithdraw) {
    errors.stakeAccAddr = new SolanaWithdrawAuthorityMissing()
    return 0n
  }
  const state = stake.state === 'withdrawable' ? 'inactive' : (stake.state as StakeState)
  const withdrawable = computeStakeWithdrawable({
    stakeAccBalance: await getBalance(context, stake.address),
    activation: {
      state,
      active: activeAmount,
      activating: positive(stake.amount - activeAmount),
    },
    rentExemptReserve: lockedReserve,
  })
  if (withdrawable <= 0n) errors.stakeAccAddr = new SolanaStakeNothingToWithdraw()
  return withdrawable
}

async function checkCreateStakeAccount(
  examination: Examination,
): Promise<{ amount: bigint; rent: bigint }> {
  const { context, intent, errors, fees } = examination
  if (!intent.recipient) errors.recipient = new RecipientRequired()
  const [rent = 0n, minimum = 0n] = await Promise.all([
    ifTold(getStakeAccountRent(context)),
    ifTold(getStakeMinimumDelegation(context)),
  ])
  const spendable = getNativeSpendable(examination) - fees - getStakingReserve(1)
  const amount = intent.useAllAmount ? positive(spendable) : intent.amount
  const staked = intent.useAllAmount ? positive(amount - rent) : amount
  if (intent.useAllAmount ? amount === 0n : amount > 0n && amount + rent > spendable) {
    errors.amount = new NotEnoughBalance()
  } else if (amount <= 0n) {
    errors.amount = new AmountRequired()
  } else if (staked < minimum) {
    const minimumAmount = writeAssetAmount(intent.asset, minimum)
    errors.amount = new SolanaStakeBelowMinimum(undefined, { minimumAmount })
  }
  return { amount, rent }
}
