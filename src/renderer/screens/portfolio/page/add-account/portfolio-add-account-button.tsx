import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { useOpenAddAccount } from './use-open-add-account.ts'

export function PortfolioAddAccountButton() {
  const { t } = useTranslation()
  return (
    <ActionButton isFull appearance="gray" onClick={useOpenAddAccount()}>
      {t('portfolio.addAccountCta')}
    </ActionButton>
  )
}
