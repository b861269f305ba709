import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { useHasPayCard } from '#renderer/screens/card-pieces/session/use-has-pay-card.ts'
import { DeviceIntentExecutorDialog } from '#renderer/screens/device-intents/executor/device-intent-executor-dialog.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { selectPayCardBalanceFilter } from '../balance/pay-balance.slice.ts'
import { PayBalanceSection } from '../balance/pay-balance-section.tsx'
import { CardScreen } from '../card/card-screen.tsx'
import { PayContacts } from '../contacts/pay-contacts.tsx'
import { BankTransferIntroDialog } from '../deposit/bank-transfer-intro-dialog.tsx'
import { DepositOptionsDialog } from '../deposit/deposit-options-dialog.tsx'
import { PayFeatureTour } from '../feature-tour/pay-feature-tour.tsx'
import { RequestCardDialog } from '../request/request-card-dialog.tsx'
import { VerificationIntroduction } from '../verify/verification-introduction.tsx'
import { ActionTiles } from './action-tiles.tsx'
import { CardEntry } from './card-entry.tsx'
import { usePayTab } from './use-pay-tab.ts'

/** Stablecoins: how many there are, whom they can pay, and how to come by more. */
export default function PayTabScreen() {
  const { t } = useTranslation()
  const { balance, request, deposit, verification, pay, payAddress } = usePayTab()
  const { isEnabled: hasContacts } = useContactsFeature('desktop')
  const hasCard = useHasPayCard()
  // Another filter is no other visit.
  const [filter] = useState(useAppSelector(selectPayCardBalanceFilter))
  return (
    <div
      data-testid="paytab-screen"
      className={cn(
        'grid grid-cols-[minmax(0,1fr)] items-start gap-40 pb-40',
        hasCard && 'xl:grid-cols-[minmax(0,1fr)_400px]',
      )}
    >
      <TrackPage category="Pay" balance_filter={filter} />
      <div className="flex flex-col gap-40">
        <div className="flex flex-col gap-24">
          <div className="flex flex-col gap-8">
            <PageHeader title={t('payTab.title')} />
            <p className="max-w-560 body-1 text-pretty text-muted">{t('payTab.description')}</p>
          </div>
          <PayBalanceSection {...balance} />
          <ActionTiles
            deposit={deposit.open}
            request={request.open}
            pay={pay}
            isBalanceKnown={balance.status === 'empty' || balance.status === 'funded'}
          />
        </div>
        {hasContacts && <PayContacts payAddress={payAddress} />}
        <CardEntry />
      </div>
      {hasCard && <CardScreen />}

      <DepositOptionsDialog {...deposit.dialog} />
      <BankTransferIntroDialog {...deposit.bankTransfer} />
      {request.card && <RequestCardDialog {...request.card} />}
      <VerificationIntroduction {...verification.introduction} />
      {verification.request && <DeviceIntentExecutorDialog {...verification.request} />}
      <PayFeatureTour />
    </div>
  )
}
