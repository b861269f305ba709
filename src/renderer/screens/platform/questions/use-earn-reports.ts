import { useEffect } from 'react'
import { Subject } from 'rxjs'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { track } from '#core/analytics/track.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account } from '#core/model/account.ts'
import { accountSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

type AppPayment = { appId: string; accountId: string; hash: string }

/** What embedded apps have just had sent. */
export const appPayments = new Subject<AppPayment>()

/** As long as an app is open with which coins earn, analytics hear how its transactions end. */
export function useEarnReports(appId: string, isEarning: boolean): void {
  const store = useAppStore()
  const isOn = useFeature('earnTxLifecycleMonitoring').enabled && isEarning
  useEffect(() => {
    if (!isOn) return
    const waiting = new Set<AppPayment>()
    const payments = appPayments.subscribe(payment => {
      if (payment.appId === appId) waiting.add(payment)
    })
    const stopLooking = store.subscribe(() => {
      for (const payment of waiting) {
        const account = accountSelector(store.getState(), payment.accountId)
        const status = account && findEnd(account, payment.hash)
        if (!status) continue
        waiting.delete(payment)
        const currency = getAccountCurrency(account).id
        void track('earn_transaction_ended', { kova_app: appId, currency, status })
      }
    })
    return () => {
      payments.unsubscribe()
      stopLooking()
    }
  }, [appId, isOn, store])
}

function findEnd({ pendingOperations, operations }: Account, hash: string): string | undefined {
  const found = operations.find(operation => operation.hash === hash)
  if (found) return found.hasFailed ? 'failed' : 'confirmed'
  return pendingOperations.some(operation => operation.hash === hash) ? undefined : 'lost'
}
