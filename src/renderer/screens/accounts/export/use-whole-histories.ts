import { useEffect, useRef, useState } from 'react'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { getAccountBridge } from '#core/bridges/bridge-lookup.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { syncedAccountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { blacklistedTokenIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { hydrateCurrency, prepareCurrency } from '#renderer/shell/sync/bridge-cache.ts'
import { readWholeHistory } from './read-whole-history.ts'

/** Accounts whose chains are asked at the same time. */
const CONCURRENCY = 4

/** Reads what the wallet does not keep, for the file alone, until the dialog is closed. */
export function useWholeHistories() {
  const { getState } = useAppStore()
  const [readCount, setReadCount] = useState(0)
  const [incomplete, setIncomplete] = useState<Account[]>([])
  const reading = useRef<AbortController>(undefined)
  /** By id: whoever chooses another folder does not wait again. */
  const known = useRef(new Map<string, Account>())
  useEffect(() => () => reading.current?.abort(), [])

  /** Nothing when it was stopped. */
  async function readAll(accounts: Account[]): Promise<Account[] | undefined> {
    const controller = new AbortController()
    const { signal } = controller
    reading.current = controller
    setReadCount(0)
    tryPausedServices()
    const state = getState()
    const onChains = new Set(syncedAccountsSelector(state))
    const blacklistedTokenIds = blacklistedTokenIdsSelector(state)
    const bridgeCache = { hydrateCurrency, prepareCurrency }
    const sources = { getAccountBridge, bridgeCache, blacklistedTokenIds }

    async function read(latest: Account) {
      const account = known.current.get(latest.id) ?? latest
      if (signal.aborted || !onChains.has(latest)) return { account, isWhole: true }
      try {
        return await readWholeHistory(account, sources, signal)
      } catch (error) {
        log('export', `the history of ${account.currency.id} could not be read`, error)
        return { account, isWhole: false }
      }
    }
    const histories = await mapWithConcurrencyLimit(CONCURRENCY, accounts, async latest => {
      const history = await read(latest)
      setReadCount(count => count + 1)
      return history
    })
    if (signal.aborted) return undefined
    for (const { account, isWhole } of histories)
      if (isWhole) known.current.set(account.id, account)
    setIncomplete(histories.flatMap(({ account, isWhole }) => (isWhole ? [] : account)))
    return histories.map(({ account }) => account)
  }

  return { readCount, incomplete, readAll }
}
