import { listUncounted } from '#core/accounts/pending-operations.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { listDelegations, listRewards } from '#renderer/screens/staking/fields/delegations.ts'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'

// What an account has at its providers, without what it has asked for already: the chain would refuse
// it the second time, and keep the fee.

const listAsked = (account: Account, type: OperationType, contract: string): Operation[] =>
  listUncounted(account).filter(
    operation =>
      operation.type === type && [...operation.senders, ...operation.recipients].includes(contract),
  )

export function listStaked(account: Account): PositionChoice[] {
  const positions = listDelegations(account).map(({ validatorAddress: id, amount }) => {
    const asked = listAsked(account, 'UNDELEGATE', id).map(({ extra }) => extra.stakedAmount ?? 0)
    return { id, name: id, amount: amount.minus(BigNumber.sum(0, ...asked)) }
  })
  return positions.filter(({ amount }) => amount.gt(0))
}

export const listClaimable = (account: Account): PositionChoice[] =>
  listRewards(account).filter(({ id }) => listAsked(account, 'REWARD', id).length === 0)

/**
 * One for each provider, since it pays out all that is ready at once. Where nothing is ready yet, the
 * amount is what still waits.
 */
export function listUnbonded(account: Account): PositionChoice[] {
  const { unbondings = [] } = account.stakingResources ?? {}
  const contracts = [...new Set(unbondings.map(({ validatorAddress }) => validatorAddress))]
  const positions = contracts.map(id => {
    const own = unbondings.filter(({ validatorAddress }) => validatorAddress === id)
    const ready = own.filter(({ status }) => status === 'withdrawable')
    const disabled = ready.length === 0 || listAsked(account, 'WITHDRAW', id).length > 0
    const parts = ready.length > 0 ? ready : own
    return { id, name: id, amount: BigNumber.sum(0, ...parts.map(one => one.amount)), disabled }
  })
  return positions.toSorted((one, other) => Number(one.disabled) - Number(other.disabled))
}
