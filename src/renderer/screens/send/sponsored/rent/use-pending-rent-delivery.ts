import { useEffect, useReducer, useState, useSyncExternalStore } from 'react'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { awaitPendingRent } from './await-pending-rent.ts'
import { pendingRents } from './pending-rents.ts'

type Watch = {
  mainAccountId: string | undefined
  seam: EnergyRentSeam | undefined
  /** The dialog has no order of its own. */
  idle: boolean
}

/** Follows the energy that was paid for when the dialog was open before. */
export function usePendingRentDelivery({ mainAccountId = '', seam, idle }: Watch): {
  rentArriving: boolean
  /** When the rent that was arriving has arrived. */
  deliveredAt: number | null
} {
  const [, lookAgain] = useReducer((count: number) => count + 1, 0)
  const pending = useSyncExternalStore(pendingRents.subscribe, () =>
    pendingRents.find(mainAccountId),
  )
  const delivered = useSyncExternalStore(pendingRents.subscribe, () =>
    pendingRents.findDelivered(mainAccountId),
  )
  const rent = idle && !pending?.hasFailed ? pending : undefined

  const [watchedTxId, setWatchedTxId] = useState<string>()
  if (rent && rent.paymentTxId !== watchedTxId) setWatchedTxId(rent.paymentTxId)

  useEffect(() => {
    if (!rent) return
    const timer = setTimeout(lookAgain, rent.expiresAt - Date.now())
    return () => clearTimeout(timer)
  }, [rent])

  useEffect(() => {
    if (!rent || rent.submitting || !seam) return
    const waiting = new AbortController()
    void awaitPendingRent(seam, rent, waiting.signal).then(isDelivered => {
      if (isDelivered) pendingRents.markDelivered(mainAccountId, rent.paymentTxId)
    })
    return () => waiting.abort()
  }, [mainAccountId, seam, rent])

  const hasArrived = !rent && delivered !== undefined && delivered.paymentTxId === watchedTxId
  return { rentArriving: rent !== undefined, deliveredAt: hasArrived ? delivered.at : null }
}
