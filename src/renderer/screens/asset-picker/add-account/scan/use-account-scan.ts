import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { defer, type Subscription, switchMap } from 'rxjs'
import { getCurrencyBridge } from '#core/bridges/bridge-lookup.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import type { Account } from '#core/model/account.ts'
import type { CurrencyBridge } from '#core/model/account-bridge.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

type Input = {
  currency: CryptoCurrency
  deviceId: string
  /** Called with all that was found so far, the newest last. */
  onDiscovered(accounts: Account[]): void
}

type Scan = { accounts: Account[]; isScanning: boolean; error: Error | undefined }
const started: Scan = { accounts: [], isScanning: true, error: undefined }

/** Looks for the accounts of the device's keys, as long as it is drawn and nobody stops it. */
export function useAccountScan({ currency, deviceId, onDiscovered }: Input) {
  const { getState } = useAppStore()
  const [scan, setScan] = useState(started)
  const subscription = useRef<Subscription>(undefined)
  const report = useEffectEvent(onDiscovered)

  useEffect(() => {
    let accounts: Account[] = []
    const change = (changes: Partial<Scan>) => setScan(scan => ({ ...scan, ...changes }))
    setScan(started)
    const syncConfig = {
      paginationConfig: {},
      blacklistedTokenIds: blacklistedTokenIdsSelector(getState()),
    }
    tryPausedServices()
    const running = defer(() => loadFamily(currency))
      .pipe(switchMap(bridge => bridge.scanAccounts({ currency, deviceId, syncConfig })))
      .subscribe({
        next({ account }) {
          if (accounts.some(({ id }) => id === account.id)) return
          accounts = [...accounts, account]
          change({ accounts })
          report(accounts)
        },
        error(thrown) {
          const error = toError(thrown)
          appLogger.warn('the accounts cannot be read', error)
          change({ error, isScanning: false })
        },
        complete: () => change({ isScanning: false }),
      })
    subscription.current = running
    return () => running.unsubscribe()
  }, [currency, deviceId, getState])

  return {
    ...scan,
    /** What was found stays. */
    stop() {
      subscription.current?.unsubscribe()
      setScan(scan => ({ ...scan, isScanning: false }))
    },
  }
}

/**
 * Also what accounts are stored with: someone may close the window as soon as they are added, and
 * then there is no time to load it.
 */
async function loadFamily(currency: CryptoCurrency): Promise<CurrencyBridge> {
  const [bridge] = await Promise.all([
    getCurrencyBridge(currency),
    loadCoinModulePart(getCurrencyFamily(currency), 'loadAccountRawAssign'),
  ])
  return bridge
}
