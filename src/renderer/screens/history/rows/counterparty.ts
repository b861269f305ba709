import type { Operation, OperationType } from '#core/model/operation.ts'

const typesFromOthers = new Set<OperationType>([
  'IN',
  'REVEAL',
  'REWARD_PAYOUT',
  'SHIELDED_TX_SAPLING_IN',
  'SHIELDED_TX_ORCHARD_IN',
  'SHIELDED_TX_IRONWOOD_IN',
])

export function getCounterpartyDirection(type: OperationType): 'from' | 'to' {
  return typesFromOthers.has(type) ? 'from' : 'to'
}

/** The other side's address; empty where the chain names none. */
export function getOperationCounterpartyAddress({ type, senders, recipients }: Operation): string {
  return (getCounterpartyDirection(type) === 'from' ? senders : recipients)[0] ?? ''
}
