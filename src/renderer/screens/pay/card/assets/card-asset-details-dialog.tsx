import { useTranslation } from '#core/display/use-translation.ts'
import { TileButton } from '#design/norva/controls/tile-button.tsx'
import { ArrowDown, CreditCard, Plus } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { CardTransactionDialog } from '#renderer/screens/card-pieces/transactions/card-transaction-dialog.tsx'
import { LatestCardTransactions } from '#renderer/screens/card-pieces/transactions/latest-card-transactions.tsx'
import { useCardTransactionSelection } from '#renderer/screens/card-pieces/transactions/use-card-transaction-selection.ts'
import { useCardTransactions } from '#renderer/screens/card-pieces/transactions/use-card-transactions.ts'
import { MoneyDisplay } from '../../money-display.tsx'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { nameOfWallet, useCardBalanceText } from './card-asset-row.tsx'
import type { CardAssetsModel } from './use-card-assets.ts'
import type { ValuedCardWallet } from './use-card-wallets.ts'

const testId = 'card-asset-details'

/** One of the coins that pay, and what it has paid. */
export function CardAssetDetailsDialog(model: CardAssetsModel) {
  const { selected, dialog, close } = model
  const selection = useCardTransactionSelection()
  const isOpen = dialog === 'details' && selected !== undefined && !selection.selectedTransaction
  return (
    <>
      <Dialog height="fixed" open={isOpen} onOpenChange={isNowOpen => isNowOpen || close()}>
        <DialogContent data-testid={`${testId}-dialog`} aria-describedby={undefined}>
          {selected && (
            <>
              <DialogHeader
                title={nameOfWallet(selected)}
                description={selected.currency.toUpperCase()}
                onClose={close}
              />
              <DialogBody className="gap-24">
                <Balance wallet={selected} />
                <Actions {...model} wallet={selected} />
                <Payments
                  wallet={selected}
                  onOpen={selection.onOpenTransaction}
                  showAll={() => model.showHistory(selected)}
                />
              </DialogBody>
            </>
          )}
        </DialogContent>
      </Dialog>
      <CardTransactionDialog
        transaction={selection.selectedTransaction}
        onClose={selection.onClose}
      />
    </>
  )
}

/** In coins alone while there is no price. */
function Balance({ wallet }: { wallet: ValuedCardWallet }) {
  const amount = useCardBalanceText(wallet)
  const { countervalue } = wallet
  return (
    <div data-testid={`${testId}-amount`} className="flex flex-col items-center gap-4">
      {countervalue ? (
        <MoneyDisplay data-testid={`${testId}-amount-display`} value={countervalue.toNumber()} />
      ) : (
        <span className="heading-3-semi-bold">{amount}</span>
      )}
      {countervalue && <span className="body-2 text-muted">{amount}</span>}
    </div>
  )
}

type ActionsProps = CardAssetsModel & { wallet: ValuedCardWallet }

function Actions({ wallet, canTopUp, topUp, openDialog }: ActionsProps) {
  const { t } = useTranslation()
  const canWithdraw = useOpenHostedPage('withdraw') !== undefined
  return (
    <div className="flex gap-8">
      {canTopUp(wallet) && (
        <TileButton isFull icon={Plus} onClick={() => topUp(wallet)}>
          {t('payTab.card.assets.topUp')}
        </TileButton>
      )}
      {canWithdraw && (
        <TileButton isFull icon={ArrowDown} onClick={() => openDialog('withdraw')}>
          {t('payTab.card.assets.withdraw')}
        </TileButton>
      )}
    </div>
  )
}

type PaymentsProps = {
  wallet: ValuedCardWallet
  onOpen: ReturnType<typeof useCardTransactionSelection>['onOpenTransaction']
  showAll(): void
}

function Payments({ wallet: { currency }, onOpen, showAll }: PaymentsProps) {
  const { t } = useTranslation()
  const { transactions, state } = useCardTransactions({ ticker: currency })
  if (state === 'loading') return <Skeleton component="list-item" />
  if (state !== 'ready')
    return (
      <div
        data-testid={`${testId}-transactions-empty`}
        className="flex flex-col items-center gap-16 py-16 text-center"
      >
        <Spot icon={CreditCard} size={72} />
        <p className="body-2 text-balance text-muted">
          {t(`payTab.cardTransactions.history.${state}.title`)}
        </p>
      </div>
    )
  return (
    <div className="flex flex-col gap-8">
      <AssetSectionHeader title={t('payTab.cardTransactions.title')} onSeeAll={showAll} />
      <LatestCardTransactions transactions={transactions} onOpen={onOpen} />
    </div>
  )
}
