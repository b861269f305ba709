import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { AddAccountFooter } from '../frame/add-account-footer.tsx'
import { ScrollableListContainer } from '../frame/scrollable-list-container.tsx'
import { FormattedAddAccountRow } from '../rows/add-account-row.tsx'
import { useExistingAccountRowModel } from '../rows/row-model.ts'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker } from '../tracking/add-account-telemetry.tsx'
import { ResultHeading } from './result-heading.tsx'

type Props = {
  accounts: Account[]
  onEdit(account: Account): void
  proceed: { text: string; onClick(): void }
  onClose(): void
}

export function AccountsAddedStep({ accounts, onEdit, proceed, onClose }: Props) {
  const { t } = useTranslation()
  const describe = useExistingAccountRowModel()
  return (
    <>
      <AddAccountPageTracker page={ADD_ACCOUNT_PAGES.ADD_ACCOUNTS_SUCCESS} />
      <ResultHeading
        icon={CheckmarkCircle}
        appearance="success"
        title={t('modularAssetDrawer.accountsAdded.title', { count: accounts.length })}
        description={t('modularAssetDrawer.accountsAdded.description', { count: accounts.length })}
      />
      <ScrollableListContainer>
        {accounts.map(account => (
          <FormattedAddAccountRow
            key={account.id}
            account={describe(account)}
            trailing="edit"
            onEdit={() => onEdit(account)}
          />
        ))}
      </ScrollableListContainer>
      <AddAccountFooter
        primaryAction={proceed}
        secondaryAction={{ text: t('common.close'), onClick: onClose }}
      />
    </>
  )
}
