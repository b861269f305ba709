import type { EnergyRentTarget } from '#core/model/energy-rent.ts'

/** Energy that was paid for, or is being paid for, and may still come. */
export type PendingRent = EnergyRentTarget & {
  paymentTxId: string
  orderId: string
  payerAddress: string
  /** In milliseconds since the epoch. From then on nothing can be expected any more. */
  expiresAt: number
  /** The service has not yet confirmed that it took the payment. */
  submitting: boolean
  /** The service says that it will not deliver. The money may be gone all the same. */
  hasFailed?: boolean
}

export type DeliveredRent = { paymentTxId: string; at: number }

export type PendingRents = ReturnType<typeof createPendingRents>

/** At most one rent for each account. It outlives the dialog, so that nobody pays twice. */
export function createPendingRents() {
  const pending = new Map<string, PendingRent>()
  const delivered = new Map<string, DeliveredRent>()
  const listeners = new Set<(accountId: string) => void>()

  const tell = (accountId: string) => {
    for (const listener of [...listeners]) listener(accountId)
  }

  function find(accountId: string): PendingRent | undefined {
    const rent = pending.get(accountId)
    return rent && rent.expiresAt > Date.now() ? rent : undefined
  }

  function findSame(accountId: string, paymentTxId: string): PendingRent | undefined {
    const rent = pending.get(accountId)
    return rent?.paymentTxId === paymentTxId ? rent : undefined
  }

  return {
    find,
    findDelivered: (accountId: string) => delivered.get(accountId),

    /** False while another rent of the account is pending: then nothing may be paid. */
    acquire(accountId: string, rent: Omit<PendingRent, 'submitting' | 'hasFailed'>): boolean {
      if (find(accountId)) return false
      pending.set(accountId, { ...rent, submitting: true })
      delivered.delete(accountId)
      tell(accountId)
      return true
    },

    /** The payment is out, or may be. */
    markSent(accountId: string, paymentTxId: string, hasFailed = false): void {
      const rent = findSame(accountId, paymentTxId)
      if (!rent) return
      pending.set(accountId, { ...rent, submitting: false, hasFailed })
      tell(accountId)
    },

    /** False when the account waits for another rent by now. */
    markDelivered(accountId: string, paymentTxId: string): boolean {
      if (!findSame(accountId, paymentTxId)) return false
      pending.delete(accountId)
      delivered.set(accountId, { paymentTxId, at: Date.now() })
      tell(accountId)
      return true
    },

    subscribe(listener: (accountId: string) => void): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
  }
}

export const pendingRents = createPendingRents()
