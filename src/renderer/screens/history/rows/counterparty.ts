import type { Operation, OperationType } from '#core/model/operation.ts'

const typesFromOthers = new Set<OperationType>(['IN', 'REVEAL', 'REWARD_PAYOUT'])

export function getCounterpartyDirection(type: OperationType): 'from' | 'to' {
  return typesFromOthers.has(type) ? 'from' : 'to'
}

/** The other side's address; empty where the chain names none. */
export function getOperationCounterpartyAddress({ type, senders, recipients }: Operation): string {
  return (getCounterpartyDirection(type) === 'from' ? senders : recipients)[0] ?? ''
}
