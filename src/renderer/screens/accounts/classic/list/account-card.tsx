import { memo } from 'react'
import { styled } from 'styled-components'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { PortfolioRange } from '#core/portfolio/portfolio.ts'
import { useAccountName } from '#core/wallet-state/use-account-name.ts'
import { getClickableProps } from '#design/norva/foundations/clickable-props.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { useContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { CryptoCurrencyIcon } from '#design/wallet/currency/crypto-currency-icon.tsx'
import { StarButton } from '#renderer/screens/account-actions/star-button.tsx'
import { useAccountBalanceHistory } from '#renderer/screens/balance/balance-histories.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { AccountChangeCell } from '../../rows/account-change-cell.tsx'
import { AccountMenu } from '../../rows/account-menu.tsx'
import { AccountTitle } from '../../rows/account-title.tsx'
import { DrawWhenSeen } from '../../rows/draw-when-seen.tsx'
import { OutlinedCard } from '../../rows/outlined-card.ts'
import { useAccountSync } from '../../use-account-sync.ts'
import { AccountSparkline } from './account-sparkline.tsx'
import { AccountSyncErrorIndicator } from './account-sync-error-indicator.tsx'

type Props = {
  account: AccountLike
  parentAccount: Account | undefined
  range: PortfolioRange
  hidden: boolean
  onClick(account: AccountLike, parentAccount: Account | undefined): void
}

const CONTENT_HEIGHT = 170
const CHART_HEIGHT = 60

export const AccountCard = memo(({ account, parentAccount, range, hidden, onClick }: Props) => (
  <AccountMenu account={account} parentAccount={parentAccount}>
    <Frame
      p={4}
      style={hidden ? { display: 'none' } : undefined}
      {...getClickableProps({ onClick: () => onClick(account, parentAccount) })}
    >
      <DrawWhenSeen height={CONTENT_HEIGHT}>
        <Box gap={16}>
          <CardHeader account={account} parentAccount={parentAccount} />
          <CardBody account={account} range={range} />
        </Box>
      </DrawWhenSeen>
    </Frame>
  </AccountMenu>
))

function CardHeader({ account, parentAccount }: Pick<Props, 'account' | 'parentAccount'>) {
  const mainAccountId = (parentAccount ?? account).id
  const { error, retry } = useAccountSync(mainAccountId)
  const currency = getAccountCurrency(account)
  return (
    <Box horizontal alignItems="center" gap={12}>
      <CryptoCurrencyIcon currency={currency} size={32} />
      <Box grow>
        <AccountTitle
          title={parentAccount?.currency.name ?? currency.name}
          name={useAccountName(account)}
          account={account}
        />
      </Box>
      {error && <AccountSyncErrorIndicator error={error} onClick={retry} />}
      <StarButton accountId={account.id} />
    </Box>
  )
}

function CardBody({ account, range }: Pick<Props, 'account' | 'range'>) {
  const currency = getAccountCurrency(account)
  const { history, countervalueAvailable } = useAccountBalanceHistory({ account, range })
  const color = useContrastedCurrencyColor(currency, useTheme().colors.background.card)
  return (
    <>
      <Box gap={4}>
        <FormattedAmount
          showCode
          fontSize={5}
          color="neutral.c100"
          val={account.balance}
          unit={useAccountUnit(account)}
        />
        <Box horizontal justifyContent="space-between">
          <CounterValue
            fontSize={3}
            color="neutral.c70"
            currency={currency}
            value={account.balance}
          />
          <AccountChangeCell account={account} range={range} />
        </Box>
      </Box>
      <AccountSparkline
        height={CHART_HEIGHT}
        color={color}
        data={history}
        valueKey={countervalueAvailable ? 'countervalue' : 'value'}
      />
    </>
  )
}

const Frame = styled(OutlinedCard)`
  cursor: pointer;

  &:focus-visible {
    outline: 2px solid ${({ theme }) => theme.colors.primary.c80};
  }
`
