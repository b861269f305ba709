import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { getMinaDelegate, type MinaAccount, type MinaResources } from '../account.ts'

export const minaBridgeHooks: GenericBridgeHooks = {
  newTransaction: () => ({ mode: 'send' }),
  // All coins of the account are delegated, and none is locked.
  modes: { stake: ['DELEGATE', 'none'], unstake: ['UNDELEGATE', 'none'] },
  feeAmounts: ['accountCreationFee'],
  describeOptimisticOperation: (mode, account) =>
    mode === 'stake' && getMinaDelegate(account) ? { type: 'REDELEGATE' } : undefined,
  buildAccountShape: (_account, { type, delegate, isOwn }) =>
    type === 'mina'
      ? ({
          resources: {
            stakingActive: !isOwn,
            ...(!isOwn && { delegateInfo: { address: String(delegate) } }),
          } satisfies MinaResources,
        } as Partial<MinaAccount>)
      : undefined,
  // What a delegation changes is told by those before it.
  shouldMergeOps: false,
  adaptOperations: ({ id }, operations) => reclassifyDelegations(id, operations),
}

/** Who delegates already chooses somebody else. */
export function reclassifyDelegations(accountId: string, operations: Operation[]): Operation[] {
  const oldestFirst = operations
    .filter(({ type }) => type === 'DELEGATE' || type === 'UNDELEGATE')
    .toSorted(
      (a, b) =>
        Number(a.date) - Number(b.date) ||
        Number(a.transactionSequenceNumber ?? 0) - Number(b.transactionSequenceNumber ?? 0),
    )
  const moves = new Set<Operation>()
  let isActive = false
  for (const operation of oldestFirst) {
    const isStart = operation.type === 'DELEGATE'
    if (isStart && isActive) moves.add(operation)
    if (!operation.hasFailed) isActive = isStart
  }
  return operations.map(operation => {
    if (!moves.has(operation)) return operation
    const id = encodeOperationId(accountId, operation.hash, 'REDELEGATE')
    return { ...operation, id, type: 'REDELEGATE' }
  })
}
