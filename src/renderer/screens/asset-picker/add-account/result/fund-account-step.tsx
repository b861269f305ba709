import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { CardButton } from '#design/norva/controls/card-button.tsx'
import { StepTitle } from '../frame/step-title.tsx'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker, trackAddAccountButton } from '../tracking/add-account-telemetry.tsx'
import type { FundingAction } from './funding-actions.ts'

type Props = {
  currency: CryptoOrTokenCurrency
  actions: FundingAction[]
  onAction(action: FundingAction): void
}

export function FundAccountStep({ currency, actions, onAction }: Props) {
  const { t } = useTranslation()
  return (
    <>
      <AddAccountPageTracker page={ADD_ACCOUNT_PAGES.FUNDING_ACTIONS} />
      <StepTitle>
        {t('modularAssetDrawer.fundAccount.title', { currency: currency.ticker })}
      </StepTitle>
      <div className="flex flex-col gap-12 px-8">
        {actions.map(action => (
          <CardButton
            key={action.id}
            icon={action.icon}
            title={t(`modularAssetDrawer.fundAccount.${action.id}.title`)}
            description={t(`modularAssetDrawer.fundAccount.${action.id}.description`, {
              currency: currency.name,
            })}
            onClick={() => {
              trackAddAccountButton(action.id, ADD_ACCOUNT_PAGES.FUNDING_ACTIONS)
              onAction(action)
            }}
          />
        ))}
      </div>
    </>
  )
}
