import { listAwaited } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { OperationType } from '#core/model/operation.ts'

export type PolkadotUnlocking = { amount: BigNumber; completionDate: Date }
export type PolkadotNomination = {
  address: string
  /** As much of the stake as backs this validator now. */
  value: BigNumber
  /** Null for who is no validator any more. */
  status: 'active' | 'inactive' | 'waiting' | null
}

export type PolkadotResources = {
  /** Manages the account's stake; usually the account itself. Null when nothing is bonded. */
  controller: string | null
  /** The account whose stake this one manages. */
  stash: string | null
  nonce: number
  /** All that is bonded, with what is on its way back. */
  lockedBalance: BigNumber
  /** What is on its way back, with what has arrived. */
  unlockingBalance: BigNumber
  /** What can be withdrawn now. */
  unlockedBalance: BigNumber
  unlockings?: PolkadotUnlocking[]
  nominations?: PolkadotNomination[]
}

/** What an operation tells beside its amount. Amounts are in the smallest unit. */
export type PolkadotOperationExtra = {
  validators?: string[]
  validatorStash?: string
  bondedAmount?: string
  unbondedAmount?: string
  withdrawUnbondedAmount?: string
}

export type PolkadotAccount = Account & { polkadotResources?: PolkadotResources }

export const getResources = (account: AccountLike): PolkadotResources | undefined =>
  (account as PolkadotAccount).polkadotResources

export const isBonded = (account: AccountLike): boolean => !!getResources(account)?.controller

export function controllerIsOtherAccount(account: Account): boolean {
  const { controller } = getResources(account) ?? {}
  return !!controller && controller !== account.freshAddress
}

export function stashIsOtherAccount(account: Account): boolean {
  const { stash } = getResources(account) ?? {}
  return !!stash && stash !== account.freshAddress
}

export const hasPendingOfType = (account: AccountLike, type: OperationType): boolean =>
  listAwaited(account).some(operation => operation.type === type)

/** Later ones add to it, also before the chain has the first. */
export const isFirstBond = (account: AccountLike): boolean =>
  !isBonded(account) && !hasPendingOfType(account, 'BOND')

/** Asked for twice, it would only cost the fee again. */
export const mayWithdraw = (account: AccountLike): boolean =>
  !!getResources(account)?.unlockedBalance.gt(0) && !hasPendingOfType(account, 'WITHDRAW_UNBONDED')

/** What earns, or could: nothing that is on its way back. */
export function getActiveBond(account: AccountLike): BigNumber {
  const { lockedBalance, unlockingBalance } = getResources(account) ?? {}
  return lockedBalance?.minus(unlockingBalance ?? 0) ?? new BigNumber(0)
}

export const hasActiveBond = (account: AccountLike): boolean => getActiveBond(account).gt(0)

/** The chain looks at the active bond only. */
export const bondMeetsMinimum = (account: AccountLike, minimum: BigNumber.Value = 0): boolean =>
  !getResources(account) || getActiveBond(account).gte(minimum)

export const mayNominate = (account: AccountLike, minimum: BigNumber.Value = 0): boolean =>
  !!getResources(account)?.stash && bondMeetsMinimum(account, minimum)

type Texts<Fields> = {
  [Name in keyof Fields]: Fields[Name] extends BigNumber | Date ? string : Fields[Name]
}
type PolkadotResourcesRaw = Texts<Omit<PolkadotResources, 'unlockings' | 'nominations'>> & {
  unlockings?: Texts<PolkadotUnlocking>[]
  nominations?: Texts<PolkadotNomination>[]
}
type PolkadotAccountRaw = AccountRaw & { polkadotResources?: PolkadotResourcesRaw }

export const polkadotSerialization: AccountRawHooks<PolkadotAccount> = {
  assignToAccountRaw({ polkadotResources }, raw: PolkadotAccountRaw) {
    if (!polkadotResources) return
    const { lockedBalance, unlockingBalance, unlockedBalance, ...resources } = polkadotResources
    const { unlockings, nominations } = resources
    raw.polkadotResources = {
      ...resources,
      lockedBalance: lockedBalance.toFixed(),
      unlockingBalance: unlockingBalance.toFixed(),
      unlockedBalance: unlockedBalance.toFixed(),
      unlockings: unlockings?.map(({ amount, completionDate }) => ({
        amount: amount.toFixed(),
        completionDate: completionDate.toISOString(),
      })),
      nominations: nominations?.map(one => ({ ...one, value: one.value.toFixed() })),
    }
  },

  assignFromAccountRaw({ polkadotResources }: PolkadotAccountRaw, account) {
    if (!polkadotResources) return
    const { lockedBalance, unlockingBalance, unlockedBalance, ...resources } = polkadotResources
    const { unlockings, nominations } = resources
    account.polkadotResources = {
      ...resources,
      lockedBalance: new BigNumber(lockedBalance),
      unlockingBalance: new BigNumber(unlockingBalance),
      unlockedBalance: new BigNumber(unlockedBalance),
      unlockings: unlockings?.map(({ amount, completionDate }) => ({
        amount: new BigNumber(amount),
        completionDate: new Date(completionDate),
      })),
      nominations: nominations?.map(one => ({ ...one, value: new BigNumber(one.value) })),
    }
  },
}
