import type { AmountUse, GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'

/** What a transaction does with the account: its name in the history, and what its amount becomes. */
export type ModeRule = readonly [type: OperationType, amountUse: AmountUse]

const PAYMENT: ModeRule = ['OUT', 'spent']

const usualModes: Readonly<Record<string, ModeRule>> = {
  send: PAYMENT,
  delegate: ['DELEGATE', 'spent'],
  undelegate: ['UNDELEGATE', 'kept'],
  redelegate: ['REDELEGATE', 'kept'],
  stake: ['STAKE', 'spent'],
  unstake: ['UNSTAKE', 'kept'],
  finalize_unstake: ['FINALIZE_UNSTAKE', 'none'],
  withdraw: ['WITHDRAW', 'none'],
  claimReward: ['REWARD', 'none'],
  compoundReward: ['REWARD', 'none'],
  changeTrust: ['OPT_IN', 'none'],
}

type ModeHooks = Pick<GenericBridgeHooks, 'modes'>

/** Families without `modes` have names of their own, and say by hooks what these do. */
export function getModeRule({ modes }: ModeHooks, mode = 'send'): ModeRule {
  const rule = modes?.[mode] ?? usualModes[mode]
  if (!rule && modes) throw new Error(`Unsupported transaction mode: ${mode}`)
  return rule ?? PAYMENT
}

/** What else than a stake a mode can be about. */
const otherTypes = new Set<OperationType>([
  'OUT',
  'OPT_IN',
  'OPT_OUT',
  'ASSOCIATE_TOKEN',
  'REVEAL',
  'CONTRACT_CALL',
  'UPDATE_ACCOUNT',
])

export const isStakingRule = ([type]: ModeRule): boolean => !otherTypes.has(type)

/** "Everything" leaves enough to take a stake back: who locks all coins in cannot pay for that. */
const FEES_FOR_TAKING_BACK = 3n

export const countKeptFees = ([type, amountUse]: ModeRule): bigint =>
  amountUse === 'spent' && type !== 'OUT' ? FEES_FOR_TAKING_BACK : 0n
