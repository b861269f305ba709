import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { Position } from './staking/positions.ts'

export type AptosStakingPosition = {
  /** The address of the pool. */
  validatorId: string
  active: BigNumber
  pendingInactive: BigNumber
  inactive: BigNumber
}

export type AptosResources = {
  activeBalance: BigNumber
  pendingInactiveBalance: BigNumber
  inactiveBalance: BigNumber
  stakingPositions: AptosStakingPosition[]
}

export type AptosAccount = Account & { aptosResources?: AptosResources }

type Texts<Fields> = { [Name in keyof Fields]: string }
type AptosResourcesRaw = Texts<Omit<AptosResources, 'stakingPositions'>> & {
  stakingPositions?: Texts<AptosStakingPosition>[]
}
type AptosAccountRaw = AccountRaw & { aptosResources?: AptosResourcesRaw }

export const getStakingPositions = (account: AccountLike): AptosStakingPosition[] =>
  (account as AptosAccount).aptosResources?.stakingPositions ?? []

export function toResources(positions: Position[]): AptosResources {
  const sum = (name: 'active' | 'pendingInactive' | 'inactive') =>
    toBigNumber(positions.reduce((total, position) => total + position[name], 0n))
  return {
    activeBalance: sum('active'),
    pendingInactiveBalance: sum('pendingInactive'),
    inactiveBalance: sum('inactive'),
    stakingPositions: positions.map(({ pool, active, pendingInactive, inactive }) => ({
      validatorId: pool,
      active: toBigNumber(active),
      pendingInactive: toBigNumber(pendingInactive),
      inactive: toBigNumber(inactive),
    })),
  }
}

export const aptosSerialization: AccountRawHooks<AptosAccount> = {
  assignToAccountRaw(account, raw: AptosAccountRaw) {
    assignToAccountRaw(account, raw)
    if (!account.aptosResources) return
    const { stakingPositions, ...sums } = account.aptosResources
    raw.aptosResources = {
      ...mapFields(sums, amount => amount.toFixed()),
      stakingPositions: stakingPositions.map(({ validatorId, ...amounts }) => ({
        ...mapFields(amounts, amount => amount.toFixed()),
        validatorId,
      })),
    }
  },

  assignFromAccountRaw(raw: AptosAccountRaw, account) {
    assignFromAccountRaw(raw, account)
    if (!raw.aptosResources) return
    const { stakingPositions = [], ...sums } = raw.aptosResources
    account.aptosResources = {
      ...mapFields(sums, text => new BigNumber(text)),
      stakingPositions: stakingPositions.map(({ validatorId, ...amounts }) => ({
        ...mapFields(amounts, text => new BigNumber(text)),
        validatorId,
      })),
    }
  },
}

function mapFields<Name extends string, From, To>(
  fields: Record<Name, From>,
  convert: (value: From) => To,
): Record<Name, To> {
  const entries = Object.entries<From>(fields).map(([name, value]) => [name, convert(value)])
  return Object.fromEntries(entries)
}
