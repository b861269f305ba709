import { memo } from 'react'
import { styled } from 'styled-components'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { TableContainerRow } from '#design/wallet/staking/table-container.tsx'
import { StarButton } from '#renderer/screens/account-actions/star-button.tsx'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { AccountBalanceCell } from './account-balance-cell.tsx'
import { AccountChangeCell } from './account-change-cell.tsx'
import { AccountCountervalueCell } from './account-countervalue-cell.tsx'
import { AccountNameCell } from './account-name-cell.tsx'

export type TokenRowProps = {
  account: AccountLike
  parentAccount?: Account | undefined
  onClick(account: AccountLike, parentAccount: Account | undefined): void
  range: PortfolioRange
  /** Below the row of its parent. */
  nested?: boolean | undefined
  disableRounding?: boolean | undefined
}

/** One account or token account of a table. */
export const TokenRow = memo((props: TokenRowProps) => {
  const { account, parentAccount, onClick, range, nested, disableRounding } = props
  const unit = useAccountUnit(account)
  const { shouldDisplayAssetDiscoverability } = useWallet40Flags('desktop')
  const Row = nested ? NestedRow : TableContainerRow
  return (
    <Row onClick={() => onClick(account, parentAccount)}>
      <AccountNameCell account={account} nested={nested} />
      <AccountBalanceCell unit={unit} balance={account.balance} disableRounding={disableRounding} />
      <AccountCountervalueCell
        account={account}
        currency={getAccountCurrency(account)}
        range={range}
      />
      <AccountChangeCell account={account} range={range} />
      {!shouldDisplayAssetDiscoverability && <StarButton accountId={account.id} />}
    </Row>
  )
})

const NestedRow = styled(TableContainerRow)`
  width: 100%;
  padding-block: 12px;
`
