import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnitFragment } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { AmountDisplay } from '#design/norva/amounts/amount-display.tsx'
import { TileButton } from '#design/norva/controls/tile-button.tsx'
import { ArrowDown, CreditCard, Plus } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { AssetSectionHeader } from '#renderer/screens/asset/asset-section-header.tsx'
import { CardTransactionDialog } from '#renderer/screens/card/transactions/card-transaction-dialog.tsx'
import { CardTransactionRow } from '#renderer/screens/card/transactions/card-transaction-row.tsx'
import { useCardTransactionSelection } from '#renderer/screens/card/transactions/use-card-transaction-selection.ts'
import { useCardTransactions } from '#renderer/screens/card/transactions/use-card-transactions.ts'
import { useCardFormatters } from '#renderer/screens/card/use-card-formatters.ts'
import {
  counterValueCurrencySelector,
  discreetModeSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { nameOfWallet, useCardBalanceText } from './card-asset-row.tsx'
import type { CardAssetsModel } from './use-card-assets.ts'
import type { ValuedCardWallet } from './use-card-wallets.ts'

const testId = 'card-asset-details'
const SHOWN = 3

/** One of the coins that pay, and what it has paid. */
export function CardAssetDetailsDialog(model: CardAssetsModel) {
  const { selected, dialog, close } = model
  const selection = useCardTransactionSelection()
  const formatters = useCardFormatters()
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
        formatters={formatters}
        onClose={selection.onClose}
      />
    </>
  )
}

/** In coins alone while there is no price. */
function Balance({ wallet }: { wallet: ValuedCardWallet }) {
  const unit = useAppSelector(counterValueCurrencySelector).units[0]
  const locale = useAppSelector(localeSelector)
  const isDiscreet = useAppSelector(discreetModeSelector)
  const amount = useCardBalanceText(wallet)
  const { countervalue } = wallet
  return (
    <div data-testid={`${testId}-amount`} className="flex flex-col items-center gap-4">
      {countervalue ? (
        <AmountDisplay
          data-testid={`${testId}-amount-display`}
          value={countervalue.toNumber()}
          hidden={isDiscreet}
          formatter={value =>
            formatCurrencyUnitFragment(unit, new BigNumber(value), { locale, showCode: true })
          }
        />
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
  const formatters = useCardFormatters()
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
      <div>
        {transactions.slice(0, SHOWN).map(transaction => (
          <CardTransactionRow
            key={transaction.id}
            transaction={transaction}
            formatters={formatters}
            onOpen={onOpen}
          />
        ))}
      </div>
    </div>
  )
}
