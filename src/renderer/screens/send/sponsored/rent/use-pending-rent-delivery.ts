import { useEffect, useReducer, useState } from 'react'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { awaitPendingRent } from './await-pending-rent.ts'
import { changePendingRent, findPendingRent } from './pending-rents.slice.ts'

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
  const dispatch = useAppDispatch()
  const pending = useAppSelector(state => findPendingRent(state, mainAccountId))
  const latest = useAppSelector(state => state.pendingRents[mainAccountId])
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
      const { paymentTxId } = rent
      const changes = { deliveredAt: Date.now() }
      if (isDelivered) {
        dispatch(changePendingRent({ accountId: mainAccountId, paymentTxId, changes }))
      }
    })
    return () => waiting.abort()
  }, [mainAccountId, seam, rent, dispatch])

  const hasArrived = !rent && latest?.paymentTxId === watchedTxId
  return {
    rentArriving: rent !== undefined,
    deliveredAt: (hasArrived && latest?.deliveredAt) || null,
  }
}
