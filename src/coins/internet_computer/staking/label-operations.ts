import type { Principal } from '@icp-sdk/core/principal'
import type { Operation } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { IcpAccount, IcpNeurons } from '../account.ts'
import { getNeuronAccount, principalOfKey } from '../address.ts'

/**
 * Shows payments to neurons as stakes. A new neuron's account follows from the payment's memo, so it is
 * known before the neuron itself is.
 */
export function labelNeuronOperations(
  operations: Operation[],
  neuronAccounts: readonly string[],
  owner: Principal,
): Operation[] {
  const known = new Set(neuronAccounts)
  const labelled = operations.map(operation => {
    const { type, accountId, hash, recipients, extra } = operation
    const [recipient = ''] = recipients
    const memo = String(extra.memo ?? '0')
    if (type !== 'OUT') return operation
    const isNew = memo !== '0' && getNeuronAccount(owner, BigInt(memo)) === recipient
    if (!isNew && !known.has(recipient)) return operation
    const stakeType = memo === '0' ? 'TOP_UP_NEURON' : 'STAKE_NEURON'
    return { ...operation, type: stakeType, id: encodeOperationId(accountId, hash, stakeType) }
  }) as Operation[]
  return labelled.every((operation, index) => operation === operations[index])
    ? operations
    : dropTwins(labelled)
}

/** The payment may have been listed under both names. */
function dropTwins(operations: Operation[]): Operation[] {
  const stakes = new Set(operations.filter(isStake).map(({ hash }) => hash))
  const ids = new Set<string>()
  return operations.filter(({ id, type, hash }) => {
    if (type === 'OUT' && stakes.has(hash)) return false
    return ids.size !== ids.add(id).size
  })
}

export const isStake = ({ type }: Operation): boolean =>
  type === 'STAKE_NEURON' || type === 'TOP_UP_NEURON'

/** The account with what is known of its neurons now; its history calls payments to them by their name. */
export function withNeurons<A extends IcpAccount>(account: A, neurons: IcpNeurons): A {
  const places = neurons.fullNeurons.map(({ accountIdentifier }) => accountIdentifier)
  const owner = principalOfKey(account.xpub ?? '')
  return {
    ...account,
    neurons,
    operations: labelNeuronOperations(account.operations, places, owner),
  }
}
