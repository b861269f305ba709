import { useMemo } from 'react'
import { useNavigate } from 'react-router'
import { useOpenLink } from '#core/browser/use-links.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { findTransactionUrl } from '#renderer/shell/families/transaction-url.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { currencySettingsSelector } from '#renderer/shell/store/settings/currency-settings.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  describeOperation,
  type FoundOperation,
  findOperation,
  type OperationFacts,
  type OperationIds,
} from './operation-facts.ts'

export type OperationDetailsViewModel = FoundOperation &
  OperationFacts & {
    openAccount(): void
    /** Missing where no site shows the transaction. */
    openExplorer?: (() => void) | undefined
  }

/** Nothing when the operation is in no account (any more). */
export function useOperationDetails(ids: OperationIds): OperationDetailsViewModel | undefined {
  const accounts = useAppSelector(accountsSelector)
  const { operationId, accountId } = ids
  const found = useMemo(
    () => findOperation(accounts, { operationId, accountId }),
    [accounts, operationId, accountId],
  )
  const confirmations = useAppSelector(({ settings }) =>
    found ? currencySettingsSelector(settings, found.mainAccount.currency).confirmationsNb : 0,
  )
  const facts = useMemo(
    () => found && describeOperation(found, confirmations),
    [found, confirmations],
  )
  const explorerUrl = found && findTransactionUrl(found.mainAccount.currency, found.operation)
  const openLink = useOpenLink()
  const navigate = useNavigate()
  if (!found || !facts) return undefined

  const { account, mainAccount } = found
  const parentId = account === mainAccount ? undefined : mainAccount.id
  return {
    ...found,
    ...facts,
    openAccount() {
      setDrawer()
      navigate(getAccountUrl(account.id, parentId))
    },
    openExplorer: explorerUrl ? () => openLink(explorerUrl, { sensitive: true }) : undefined,
  }
}
