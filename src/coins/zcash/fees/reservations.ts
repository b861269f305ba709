import { getEnv } from '#core/env/env.ts'
import type { ZcashAccount } from '../account.ts'

type Reservation = { nullifiers: Set<string>; reservedAt: number }

/** By account, then by the transaction that spends the notes. */
const reservations = new Map<string, Map<string, Reservation>>()

/** Keeps notes that a broadcast payment spends out of the next one, until a sync finds it. */
export function reserveNullifiers(accountId: string, key: string, nullifiers: string[]): void {
  if (nullifiers.length === 0) return
  const ofAccount = reservations.get(accountId) ?? new Map<string, Reservation>()
  reservations.set(accountId, ofAccount)
  const known = ofAccount.get(key) ?? { nullifiers: new Set(), reservedAt: Date.now() }
  for (const nullifier of nullifiers) known.nullifiers.add(nullifier)
  ofAccount.set(key, known)
}

/** Ends those whose transaction is in a block, or has waited for too long. */
export function expireReservations(
  accountId: string,
  confirmedKeys: ReadonlySet<string>,
  now = Date.now(),
): void {
  const ofAccount = reservations.get(accountId)
  if (!ofAccount) return
  for (const [key, { reservedAt }] of ofAccount) {
    const isOld = now - reservedAt >= getEnv('OPERATION_OPTIMISTIC_RETENTION')
    if (isOld || confirmedKeys.has(key)) ofAccount.delete(key)
  }
  if (ofAccount.size === 0) reservations.delete(accountId)
}

/** After a restart, only the pending operations still know of them. */
export function getReservedNullifiers({ id, pendingOperations }: ZcashAccount): Set<string> {
  const pending = pendingOperations.flatMap(({ extra }) => {
    const listed: unknown = extra?.shieldedNullifiers
    return Array.isArray(listed) ? listed.filter(one => typeof one === 'string') : []
  })
  const reserved = [...(reservations.get(id)?.values() ?? [])]
  return new Set([...pending, ...reserved.flatMap(({ nullifiers }) => [...nullifiers])])
}
