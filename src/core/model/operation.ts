import type { BigNumber } from '#core/amounts/big-number.ts'
import type { BroadcastConfig } from './sign-events.ts'
import type { TransactionCommonRaw } from './transaction.ts'

export const OPERATION_TYPES = [
  'IN',
  'OUT',
  'FEES',
  'NONE',
  'NFT_IN',
  'NFT_OUT',
  'CREATE',
  'REVEAL',
  'CONTRACT_CALL',
  'UPDATE_ACCOUNT',
  'ASSOCIATE_TOKEN',
  'OPT_IN',
  'OPT_OUT',
  // Staking
  'DELEGATE',
  'UNDELEGATE',
  'REDELEGATE',
  'REWARD',
  'REWARD_PAYOUT',
  'STAKE',
  'UNSTAKE',
  'FINALIZE_UNSTAKE',
  'WITHDRAW',
  'WITHDRAW_UNSTAKED',
  'BOND',
  'UNBOND',
  'WITHDRAW_UNBONDED',
  'NOMINATE',
  'CHILL',
  'SLASH',
  'SET_CONTROLLER',
  'LOCK',
  'UNLOCK',
  'VOTE',
  'ACTIVATE',
  'REVOKE',
  'REGISTER',
  'STAKE_NEURON',
  'TOP_UP_NEURON',
  // Resources that some chains lend against frozen coins
  'FREEZE',
  'UNFREEZE',
  'WITHDRAW_EXPIRE_UNFREEZE',
  'UNDELEGATE_RESOURCE',
  'LEGACY_UNFREEZE',
  // Shielded transfers
  'SHIELDED_TX_SAPLING_IN',
  'SHIELDED_TX_ORCHARD_IN',
  'SHIELDED_TX_IRONWOOD_IN',
  'SHIELDED_TX_SAPLING_OUT',
  'SHIELDED_TX_ORCHARD_OUT',
  'SHIELDED_TX_IRONWOOD_OUT',
  'SHIELDED_TX_INTERNAL',
] as const

export type OperationType = (typeof OPERATION_TYPES)[number]

/** Of a pending operation that is signed, while nobody has said that the network has it. */
export type Sending = {
  /** When it was sent first, in milliseconds. */
  since: number
  /** What it takes to send it again, as after the signature. */
  signature: string
  rawData?: Record<string, unknown>
  broadcastConfig?: BroadcastConfig
}

/** One transaction as it affects one account. Amounts are in the account's smallest unit. */
export type Operation = {
  id: string
  /** Empty until the transaction has been broadcast. */
  hash: string
  type: OperationType
  accountId: string
  date: Date
  value: BigNumber
  fee: BigNumber
  senders: string[]
  recipients: string[]
  /** Null until the transaction is in a block. */
  blockHeight: number | null
  blockHash: string | null
  /** What the account's family adds; the family also converts it for storage. */
  // biome-ignore lint/suspicious/noExplicitAny: each family reads its own shape from it
  extra: any
  hasFailed?: boolean
  transactionSequenceNumber?: BigNumber
  /** Of a pending operation: after this block, the chain can no longer confirm it. */
  validUntilHeight?: number
  /** Of a pending operation: the transaction it came from, so that it can be replaced. */
  transactionRaw?: TransactionCommonRaw
  sending?: Sending
  /**
   * Of a pending operation: since when nobody knows it though it is due, by the chain's clock. It holds
   * neither its amount nor its number or coins any more.
   */
  missingSince?: number
  /** Of a pending operation: the balance is without it already, though the history has it not yet. */
  isCharged?: boolean
  /** The same transaction as it affects token accounts. */
  subOperations?: Operation[]
  nftOperations?: Operation[]
  internalOperations?: Operation[]
  standard?: string
  tokenId?: string
  contract?: string
  operator?: string
}

/** Sub-operations are not stored: they stand in the token accounts, under the same hash. */
export type OperationRaw = {
  id: string
  hash: string
  type: OperationType
  accountId: string
  date: string
  value: string
  fee: string
  senders: string[]
  recipients: string[]
  blockHeight: number | null
  blockHash: string | null
  extra: unknown
  hasFailed?: boolean
  transactionSequenceNumber?: string
  validUntilHeight?: number
  transactionRaw?: TransactionCommonRaw
  sending?: Sending
  missingSince?: number
  isCharged?: boolean
  nftOperations?: OperationRaw[]
  internalOperations?: OperationRaw[]
  standard?: string
  tokenId?: string
  contract?: string
  operator?: string
}
