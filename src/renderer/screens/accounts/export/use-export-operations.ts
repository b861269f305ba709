import { useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { selectCountervaluesState } from '#core/countervalues/countervalues.ts'
import { formatTechnicalDateTime } from '#core/display/use-date-time.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { getOperationTypeTranslationKeys } from '#renderer/screens/history/operation-type-keys.ts'
import { getMergedOperationsSorted } from '#renderer/screens/history/rows/merged-operations.ts'
import { getWindowBridge } from '#renderer/shell/bridge/window-bridge.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { writeOperationsCsv } from './operations-csv.ts'
import { useWholeHistories } from './use-whole-histories.ts'

export type ExportPhase = 'choosing' | 'saving' | 'saved' | 'failed'

/** The accounts to choose from, and the way to save what has happened in them. */
export function useExportOperations() {
  const { t } = useTranslation()
  const { getState } = useAppStore()
  const accounts = useAppSelector(accountsSelector)
  const [leftOut, setLeftOut] = useState<string[]>([])
  const [phase, setPhase] = useState<ExportPhase>('choosing')
  const { readCount, incomplete, readAll } = useWholeHistories()
  const isChosen = (id: string) => !leftOut.includes(id)
  const chosen = accounts.filter(({ id }) => isChosen(id))

  const getName = (account: AccountLike) =>
    selectAccountName(walletStateSelector(getState()).accountNames, account)

  function writeCsv(histories: Account[]): string {
    const state = getState()
    const keepAll = () => true
    return writeOperationsCsv(
      getMergedOperationsSorted(histories, null, state.settings.currenciesSettings, keepAll),
      {
        t,
        rates: selectCountervaluesState(state),
        counterValue: counterValueCurrencySelector(state),
        getAccountName: getName,
        getTypeName: ({ type, account, parentAccount }) =>
          t(
            getOperationTypeTranslationKeys(
              type,
              getMainAccount(account, parentAccount).currency.family,
            ),
          ),
      },
    )
  }

  async function save() {
    setPhase('saving')
    const histories = await readAll(chosen)
    if (!histories) return
    await new Promise(resolve => setTimeout(resolve)) // a long history takes a moment
    const options = {
      title: t('exportOperations.title'),
      defaultPath: `history-${formatTechnicalDateTime(new Date()).slice(0, 10)}.csv`,
      filters: [{ name: 'CSV', extensions: ['csv'] }],
    }
    const outcome = await getWindowBridge()
      .files.exportOperations(options, writeCsv(histories))
      .catch(() => 'failed' as const) // the dialog says so
    setPhase(outcome === 'canceled' ? 'choosing' : outcome)
  }

  return {
    accounts,
    phase,
    readCount,
    /** The names of accounts from which transactions may be missing. */
    incomplete: incomplete.map(getName),
    chosenCount: chosen.length,
    isChosen,
    toggle: (id: string) =>
      setLeftOut(isChosen(id) ? [...leftOut, id] : leftOut.filter(other => other !== id)),
    toggleAll: () => setLeftOut(leftOut.length > 0 ? [] : accounts.map(({ id }) => id)),
    save,
  }
}
