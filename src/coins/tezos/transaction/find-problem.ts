import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import {
  AccountNeedResync,
  NotEnoughBalance,
  NotEnoughSpendableBalance,
} from '#core/errors/coin-errors.ts'
import { writeAssetAmount } from '#core/generic-bridge/intent-status.ts'
import {
  InvalidAddressBecauseAlreadyDelegated,
  MustDelegateBeforeStaking,
  NotEnoughBalanceToDelegate,
  TezosNotABaker,
  TezosNotEnoughStaked,
  TezosStakeAmountTooSmall,
  TezosStakeBlockedByPendingUnstake,
  TezosStakeRefusedByBaker,
  TezosTransactionRefused,
} from '../errors.ts'
import type { Refusal } from './try-intent.ts'

type Problem = [field: 'amount' | 'recipient', explain: (type: string) => Error]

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
  [
    'delegate.unchanged',
    'recipient',
    type =>
      type === 'undelegate' ? new AccountNeedResync() : new InvalidAddressBecauseAlreadyDelegated(),
  ],
  ['contract.manager.unregistered_delegate', 'recipient', () => new TezosNotABaker()],
  [
    'implicit.empty_implicit_delegated_contract',
    'amount',
    () => new NotEnoughSpendableBalance('', { minimumAmount: writeLeast() }),
  ],
  [
    'empty_implicit_contract',
    'amount',
    type => (type === 'delegate' ? new NotEnoughBalanceToDelegate() : new NotEnoughBalance()),
  ],
  ['script_rejected', 'amount', () => new NotEnoughBalance()],
]

/** A delegated account never becomes empty. */
export const LEAST = 1n

const writeLeast = () => writeAssetAmount({ unit: getCryptoCurrencyById('tezos').units[0] }, LEAST)

/** So tokens say that there are too few of them. Some say nothing. */
const NOT_ENOUGH = /(^|INSUFFICIENT_BALANCE|NotEnoughBalance)$/

/** Why the chain would refuse it, as the user can mend it, by the name of the field. */
export function explainRefusal({ id, words = '' }: Refusal, type: string): Record<string, Error> {
  const known = NOT_ENOUGH.test(words) && problems.find(([end]) => id.endsWith(end))
  if (known) {
    const [, field, explain] = known
    return { [field]: explain(type) }
  }
  const reason = words || (id.split('.').at(-1) ?? '').replaceAll('_', ' ')
  return { amount: new TezosTransactionRefused(undefined, { reason }) }
}
