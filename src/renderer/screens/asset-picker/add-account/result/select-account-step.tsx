import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { ScrollableListContainer } from '../frame/scrollable-list-container.tsx'
import { StepTitle } from '../frame/step-title.tsx'
import { FormattedAddAccountRow } from '../rows/add-account-row.tsx'
import { useExistingAccountRowModel } from '../rows/row-model.ts'
import {
  ADD_ACCOUNT_EVENTS,
  ADD_ACCOUNT_FLOW_NAME,
  ADD_ACCOUNT_PAGES,
} from '../tracking/add-account-events.ts'
import { AddAccountPageTracker, trackAddAccountEvent } from '../tracking/add-account-telemetry.tsx'

const PAGE = ADD_ACCOUNT_PAGES.FUND_ACCOUNT_DRAWER_LIST

type Props = { accounts: Account[]; onSelected(account: Account): void }

export function SelectAccountStep({ accounts, onSelected }: Props) {
  const { t } = useTranslation()
  const describe = useExistingAccountRowModel()

  function select(account: Account) {
    trackAddAccountEvent(ADD_ACCOUNT_EVENTS.ADD_ACCOUNT_ACCOUNT_CLICKED, {
      currency: account.currency.name,
      page: PAGE,
      flow: ADD_ACCOUNT_FLOW_NAME,
    })
    onSelected(account)
  }

  return (
    <>
      <AddAccountPageTracker page={PAGE} />
      <StepTitle>{t('modularAssetDrawer.selectAccount.title')}</StepTitle>
      <ScrollableListContainer>
        {accounts.map(account => (
          <FormattedAddAccountRow
            key={account.id}
            account={describe(account)}
            trailing="arrow"
            onClick={() => select(account)}
          />
        ))}
      </ScrollableListContainer>
    </>
  )
}
