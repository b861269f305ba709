import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { CardTransactionDialog } from '#renderer/screens/card-pieces/transactions/card-transaction-dialog.tsx'
import {
  LATEST,
  LatestCardTransactions,
} from '#renderer/screens/card-pieces/transactions/latest-card-transactions.tsx'
import { useCardTransactionSelection } from '#renderer/screens/card-pieces/transactions/use-card-transaction-selection.ts'
import { useCardTransactions } from '#renderer/screens/card-pieces/transactions/use-card-transactions.ts'
import { makeBackPathState } from '#renderer/shell/routes/back-path.ts'

/** The latest payments. */
export function CardTransactionsSection() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { transactions, state, refetch } = useCardTransactions()
  const { selectedTransaction, onOpenTransaction, onClose } = useCardTransactionSelection()
  const showAll = () =>
    void navigate('/history?tab=card', makeBackPathState('historyBackPath', '/paytab'))
  return (
    <section data-testid="card-transactions" className="flex flex-col gap-8">
      <AssetSectionHeader
        title={t('payTab.cardTransactions.title')}
        onSeeAll={transactions.length > LATEST ? showAll : undefined}
      />
      {state === 'loading' && <Skeleton component="list-item" />}
      {state === 'empty' && (
        <p className="body-2 text-muted">
          {t('payTab.cardTransactions.history.empty.description')}
        </p>
      )}
      {state === 'error' && (
        <div className="flex flex-col items-start gap-12">
          <p className="body-2 text-muted">
            {t('payTab.cardTransactions.history.error.description')}
          </p>
          <ActionButton size="sm" appearance="gray" icon={Refresh} onClick={refetch}>
            {t('common.tryAgain')}
          </ActionButton>
        </div>
      )}
      {state === 'ready' && (
        <LatestCardTransactions transactions={transactions} onOpen={onOpenTransaction} />
      )}
      <CardTransactionDialog transaction={selectedTransaction} onClose={onClose} />
    </section>
  )
}
