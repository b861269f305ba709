import { useEffect, useEffectEvent } from 'react'
import { repeatByClock } from '#core/async/repeat-by-clock.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import {
  type BridgeTransaction,
  PRICE_LIFETIME,
} from '#core/transactions/use-bridge-transaction.ts'

type Draft = Pick<BridgeTransaction<TransactionCommon, TransactionStatus>, 'pricedAt' | 'refresh'>

/** The network wants more or less while nobody touches the dialog, too. */
export function useLatestFees({ pricedAt, refresh }: Draft, isFrozen: boolean): void {
  const ask = useEffectEvent(refresh)
  useEffect(() => {
    if (isFrozen || !pricedAt) return
    const asking = new AbortController()
    const stop = repeatByClock(() => void ask(asking.signal), PRICE_LIFETIME, pricedAt)
    return () => {
      stop()
      asking.abort()
    }
  }, [pricedAt, isFrozen])
}
