import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { MediaButton } from '#design/norva/controls/media-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import { MissingBalance } from '#renderer/screens/balance/missing-balance.tsx'
import { MoneyDisplay } from '../money-display.tsx'
import { BalanceFilterDialog } from './balance-filter-dialog.tsx'
import type { PayBalanceModel } from './use-pay-balance.ts'

/** A balance that cannot be told is never shown as none. */
export function PayBalanceSection(balance: PayBalanceModel) {
  const { t } = useTranslation()
  switch (balance.status) {
    case 'funded':
      return <FundedBalance {...balance} />
    case 'loading':
      return <MissingBalance isAwaited />
    case 'empty':
      return <Message texts="payTab.balance.empty" />
    case 'unknown':
      return (
        <div className="flex flex-col items-start gap-16">
          <Message texts="payTab.balance.unknown" />
          <ActionButton size="sm" appearance="gray" icon={Refresh} onClick={balance.retry}>
            {t('common.tryAgain')}
          </ActionButton>
        </div>
      )
  }
}

function Message({ texts }: { texts: string }) {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-8">
      <h2 className="heading-3-semi-bold text-balance">{t(`${texts}Title`)}</h2>
      <p className="max-w-560 body-1 text-pretty text-muted">{t(`${texts}Description`)}</p>
    </div>
  )
}

function FundedBalance(balance: PayBalanceModel) {
  const { t } = useTranslation()
  const { value, isPriced, unpriced, arePricesAwaited } = balance
  return (
    <div data-testid="pay-card-balance-funded-state" className="flex flex-col gap-8">
      <div className="flex flex-wrap items-end gap-8">
        {isPriced ? (
          <MoneyDisplay data-testid="pay-card-balance-amount" value={value} />
        ) : (
          <MissingBalance isAwaited={arePricesAwaited} />
        )}
        <BalanceFilter {...balance} />
      </div>
      {isPriced && unpriced.length > 0 && (
        <p className="body-2 text-muted">
          {t('payTab.balance.unpriced', { coins: unpriced.join(', ') })}
        </p>
      )}
    </div>
  )
}

/** Narrows the balance to one stablecoin. */
function BalanceFilter({ chosen, holdings, chooseFilter }: PayBalanceModel) {
  const { t } = useTranslation()
  const [isOpen, setOpen] = useState(false)
  function open(): void {
    void track('button_clicked', { button: 'balance filter', page: 'Pay' })
    setOpen(true)
  }
  return (
    <>
      <MediaButton
        size="sm"
        appearance="no-background"
        leadingContentShape="rounded"
        leadingContent={
          chosen && <CryptoIcon talisoId={chosen.currencies[0]?.id ?? ''} ticker={chosen.ticker} />
        }
        data-testid="pay-card-balance-filter-pill"
        onClick={open}
      >
        {chosen?.ticker ?? t('payTab.balance.filter.allStablecoins')}
      </MediaButton>
      <BalanceFilterDialog
        isOpen={isOpen}
        chosen={chosen}
        holdings={holdings}
        onClose={() => setOpen(false)}
        onConfirm={chooseFilter}
      />
    </>
  )
}
