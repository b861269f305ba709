import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'
import { initAccounts } from '#renderer/shell/persistence/accounts/account-actions.ts'
import type { AccountWithUserData } from '#renderer/shell/persistence/accounts/stored-account.ts'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

type Replacement = {
  makeAccounts(): Promise<AccountWithUserData[]>
  /** Once the accounts are there. */
  onDone?(): void
}

/**
 * Puts other accounts in the place of the user's own, who is asked first. Never while they are kept
 * alike on other devices: these would take them over too.
 */
export function useAccountReplacement() {
  const { t } = useTranslation()
  const { dispatch, getState } = useAppStore()
  const isSynced = useAppSelector(state => trustchainSelector(state) !== null)
  const [asked, setAsked] = useState<Replacement>()
  const [isBusy, setBusy] = useState(false)
  const [outcome, setOutcome] = useState('')

  async function replace({ makeAccounts, onDone }: Replacement) {
    setBusy(true)
    setOutcome('')
    try {
      const accounts = await makeAccounts()
      if (trustchainSelector(getState())) throw new Error(t('settings.developer.accounts.synced'))
      dispatch(initAccounts(accounts))
      onDone?.()
      setOutcome(t('settings.developer.accounts.done', { count: accounts.length }))
    } catch (error) {
      const { message } = toError(error)
      setOutcome(t('settings.developer.accounts.failed', { message }))
    } finally {
      setBusy(false)
    }
  }

  const question: ReactNode = (
    <ConfirmModal
      isOpened={asked !== undefined}
      analyticsName="ReplaceAccounts"
      isDanger
      title={t('settings.developer.accounts.question')}
      desc={t('settings.developer.accounts.losses')}
      confirmText={t('settings.developer.accounts.replace')}
      onReject={() => setAsked(undefined)}
      onClose={() => setAsked(undefined)}
      onConfirm={() => {
        setAsked(undefined)
        if (asked) void replace(asked)
      }}
    />
  )
  return {
    ask: setAsked,
    isBusy,
    isSynced,
    /** What to draw: the question, and how it went. */
    view: (
      <>
        {question}
        <output>{isSynced ? t('settings.developer.accounts.synced') : outcome}</output>
      </>
    ),
  }
}
