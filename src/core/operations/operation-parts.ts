import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'

type Effect = 'in' | 'out' | 'fee' | 'none'

/** How an operation changes the balance. Staked coins still count: moving them costs the fee. */
const effects: Record<OperationType, Effect> = {
  IN: 'in',
  REWARD: 'in',
  REWARD_PAYOUT: 'in',
  SHIELDED_TX_SAPLING_IN: 'in',
  SHIELDED_TX_ORCHARD_IN: 'in',
  SHIELDED_TX_IRONWOOD_IN: 'in',

  OUT: 'out',
  FEES: 'out',
  CREATE: 'out',
  REVEAL: 'out',
  CONTRACT_CALL: 'out',
  UPDATE_ACCOUNT: 'out',
  ASSOCIATE_TOKEN: 'out',
  OPT_IN: 'out',
  OPT_OUT: 'out',
  DELEGATE: 'out',
  UNDELEGATE: 'out',
  REDELEGATE: 'out',
  SLASH: 'out',
  STAKE_NEURON: 'out',
  TOP_UP_NEURON: 'out',
  SHIELDED_TX_SAPLING_OUT: 'out',
  SHIELDED_TX_ORCHARD_OUT: 'out',
  SHIELDED_TX_IRONWOOD_OUT: 'out',

  STAKE: 'fee',
  UNSTAKE: 'fee',
  FINALIZE_UNSTAKE: 'fee',
  WITHDRAW: 'fee',
  WITHDRAW_UNSTAKED: 'fee',
  BOND: 'fee',
  UNBOND: 'fee',
  WITHDRAW_UNBONDED: 'fee',
  NOMINATE: 'fee',
  CHILL: 'fee',
  SET_CONTROLLER: 'fee',
  LOCK: 'fee',
  UNLOCK: 'fee',
  VOTE: 'fee',
  ACTIVATE: 'fee',
  REVOKE: 'fee',
  REGISTER: 'fee',
  FREEZE: 'fee',
  UNFREEZE: 'fee',
  LEGACY_UNFREEZE: 'fee',
  WITHDRAW_EXPIRE_UNFREEZE: 'fee',
  UNDELEGATE_RESOURCE: 'fee',
  SHIELDED_TX_INTERNAL: 'fee',

  NONE: 'none',
  NFT_IN: 'none',
  NFT_OUT: 'none',
}

const ZERO = new BigNumber(0)

/** Whether the value of these operations holds the fee that the account paid for them. */
export const holdsFee = (type: OperationType): boolean => effects[type] === 'out'

/** Whether they bring coins, so that they are worth nothing before the chain has told how many. */
export const bringsCoins = (type: OperationType): boolean => effects[type] === 'in'

/** What the operation added to the account's balance. */
export function getSignedAmount(operation: Operation): BigNumber {
  switch (effects[operation.type]) {
    case 'in':
      return operation.value
    case 'out':
      return operation.value.negated()
    case 'fee':
      // One that a token has paid stands in the token's history.
      return operation.extra?.feeCurrencyAddress ? ZERO : operation.fee.negated()
    default:
      return ZERO
  }
}

/** The parts of a batch payment are in its own sum already. */
export const isInSum = ({ extra }: Operation): boolean => extra?.contract === 'send-many'

/** The same with what contracts moved beneath the operation: it stands in no list of its own. */
export function getBalanceChange(operation: Operation): BigNumber {
  const { internalOperations } = operation
  const amount = getSignedAmount(operation)
  return internalOperations
    ? BigNumber.sum(
        amount,
        ...internalOperations.filter(part => !isInSum(part)).map(getSignedAmount),
      )
    : amount
}

/** What a transaction did in this account: a token's transfer or fee is a part of the coin's operation. */
export function findPartOf(operation: Operation, accountId: string): Operation {
  return operation.subOperations?.find(part => part.accountId === accountId) ?? operation
}

/**
 * The block that holds the operation is the first one, also when the account has not heard of it: a
 * sync asks for the height before it reads the history.
 */
export function countConfirmations(
  { blockHeight }: Pick<Operation, 'blockHeight'>,
  mainAccount: Pick<Account, 'blockHeight'>,
): number {
  return blockHeight === null ? 0 : Math.max(1, mainAccount.blockHeight - blockHeight + 1)
}

export const isOperationConfirmed = (
  operation: Operation,
  mainAccount: Pick<Account, 'blockHeight'>,
  requiredConfirmations: number,
): boolean =>
  operation.blockHeight !== null &&
  countConfirmations(operation, mainAccount) >= requiredConfirmations

/**
 * It only holds together what else a transaction did: its fee, too, is at most in the list of the token
 * that has paid it. That a payment has failed stands nowhere else.
 */
export const isFrame = ({
  type,
  extra,
  hasFailed,
}: Pick<Operation, 'type' | 'extra' | 'hasFailed'>): boolean =>
  type === 'NONE' || (type === 'FEES' && !!extra?.feeCurrencyAddress && !hasFailed)

/**
 * The rows of one operation in a history. Operations of token accounts are not among them: they
 * stand in the list of their own account.
 */
export function expandOperation(operation: Operation): Operation[] {
  const { internalOperations, nftOperations } = operation
  const holdsOthers = isFrame(operation)
  // Nearly all of a long history.
  if (!holdsOthers && !internalOperations && !nftOperations) return [operation]

  const parts = [...(internalOperations ?? []), ...(nftOperations ?? [])]
  const isOnlyFrame = holdsOthers && (parts.length > 0 || !!operation.subOperations?.length)
  return isOnlyFrame ? parts : [operation, ...parts]
}
