import { getAccountUnit, subAccountById } from '#core/accounts/account-parts.ts'
import { getPurpose } from '#core/accounts/payment-pairs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import type { Operation } from '#core/model/operation.ts'
import type { BridgeSyncProps } from '#core/sync/bridge-sync.tsx'
import { selectAccountName } from '#core/wallet-state/account-names.ts'
import type { reportSettledSwaps } from '#exchange/completion/report-settled-swaps.ts'
import { useToasts } from '#renderer/shell/notices/toasts/toast-provider.tsx'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

/** Tells what became of payments whose end was open: without an answer, or forgotten by the network. */
export function useSettledPayments(): NonNullable<BridgeSyncProps['onSendingSettled']> {
  const { getState } = useAppStore()
  const { t } = useTranslation()
  const { pushToast } = useToasts()
  const writeAmount = useAmountWriter({ disableRounding: true })

  /** It may be hours later, and the user may have many accounts. */
  const tellOfLost = (account: Account, operation: Operation) => {
    const { accountId, value } = getPurpose(operation)
    const unit = getAccountUnit(subAccountById(account, accountId) ?? account)
    const name = selectAccountName(getState().walletState.accountNames, account)
    pushToast({
      id: operation.id,
      icon: 'warning',
      title: t('neverMade.title', { amount: writeAmount(unit, value) }),
      text: t('neverMade.text', { account: name }),
    })
  }
  return (account, { sent, lost }) => {
    for (const operation of lost) tellOfLost(account, operation)
    if (sent.length > 0) void reportSwaps(account, sent, getState().accounts)
  }
}

/** Few starts need it. */
async function reportSwaps(...settled: Parameters<typeof reportSettledSwaps>): Promise<void> {
  const reports = await import('#exchange/completion/report-settled-swaps.ts')
  await reports.reportSettledSwaps(...settled)
}
