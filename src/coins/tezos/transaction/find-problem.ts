import { NotEnoughBalance, NotEnoughSpendableBalance } from '#core/errors/coin-errors.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import type { Intent } from '#core/model/coin-api.ts'
import {
  InvalidAddressBecauseAlreadyDelegated,
  MustDelegateBeforeStaking,
  NotEnoughBalanceToDelegate,
  TezosNotABaker,
  TezosNotEnoughStaked,
  TezosStakeAmountTooSmall,
  TezosStakeBlockedByPendingUnstake,
  TezosStakeRefusedByBaker,
} from '../errors.ts'

type Problem = [field: 'amount' | 'recipient', error: (intent: Intent) => Error]

/** By the end of the name that the chain gives it; the beginning is that of its version. */
const problems: [end: string, ...Problem][] = [
  ['balance_too_low', 'amount', () => new NotEnoughBalance()],
  ['subtraction_underflow', 'amount', () => new NotEnoughBalance()],
  ['staking.too_much_unstaked', 'amount', () => new TezosNotEnoughStaked()],
  ['contract.must_be_delegated_to_stake', 'amount', () => new MustDelegateBeforeStaking()],
  [
    'operations.stake_modification_with_no_delegate_set',
    'amount',
    () => new MustDelegateBeforeStaking(),
  ],
  ['stake_amount_too_small', 'amount', () => new TezosStakeAmountTooSmall()],
  [
    'cannot_stake_with_unfinalizable_unstake_requests_to_another_delegate',
    'amount',
    () => new TezosStakeBlockedByPendingUnstake(),
  ],
  [
    'operations.staking_to_delegate_that_refuses_external_staking',
    'amount',
    () => new TezosStakeRefusedByBaker(),
  ],
  ['delegate.unchanged', 'recipient', () => new InvalidAddressBecauseAlreadyDelegated()],
  ['contract.manager.unregistered_delegate', 'recipient', () => new TezosNotABaker()],
  [
    'implicit.empty_implicit_delegated_contract',
    'amount',
    ({ asset }) =>
      new NotEnoughSpendableBalance('', { minimumAmount: writeAssetAmount(asset, LEAST) }),
  ],
  [
    'empty_implicit_contract',
    'amount',
    ({ type }) => (type === 'stake' ? new NotEnoughBalance() : new NotEnoughBalanceToDelegate()),
  ],
  ['script_rejected', 'amount', () => new NotEnoughBalance()],
]

/** A delegated account never becomes empty. */
export const LEAST = 1n

/** Why the chain would refuse it, as the user can mend it. */
export function explainRefusal(refusal: string, intent: Intent): Record<string, Error> {
  const [, field = 'amount', explain = () => new Error(refusal)] =
    problems.find(([end]) => refusal.endsWith(end)) ?? []
  return { [field]: explain(intent) }
}
