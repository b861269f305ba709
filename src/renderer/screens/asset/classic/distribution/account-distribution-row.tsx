import { useState } from 'react'
import { useNavigate } from 'react-router'
import { getParentAccount, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { setCurrentRouteName } from '#core/analytics/track.ts'
import { useAccountName, useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { getClickableProps } from '#design/norva/foundations/clickable-props.ts'
import { FormattedAmount } from '#design/older/form/formatted-amount.tsx'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import { useContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { CounterValue } from '#design/wallet/currency/counter-value.tsx'
import { ParentCryptoCurrencyIcon } from '#design/wallet/currency/parent-crypto-currency-icon.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type AccountShare, toSharePercent } from '../../shares/account-shares.ts'
import { AllocationBar } from '../../shares/allocation-bar.tsx'
import { AccountMenu } from './account-menu.tsx'
import { distributionGrid } from './distribution-grid.ts'

const NAME_DELAY = 1200

type Props = {
  share: AccountShare
  /** The bar stays empty until the list has come in sight. */
  isVisible: boolean
}

export function AccountDistributionRow({ share, isVisible }: Props) {
  const { account, currency, distribution, amount } = share
  const navigate = useNavigate()
  const [isMenuOpen, setMenuOpen] = useState(false)
  const parent = useAppSelector(state => getParentAccount(account, accountsSelector(state)))
  const name = useAccountName(account)
  const parentName = useMaybeAccountName(parent)
  const unit = useAccountUnit(account)
  const color = useContrastedCurrencyColor(currency, useTheme().colors.background.card)
  const percent = toSharePercent(distribution)
  const writePercent = usePercentWriter()

  function open() {
    setCurrentRouteName('account allocation')
    void navigate(
      getAccountUrl(account.id, hasTokenAccountType(account) ? account.parentId : undefined),
    )
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the role comes with the properties
    <div
      {...getClickableProps({ onClick: open })}
      onContextMenu={event => {
        event.preventDefault()
        setMenuOpen(true)
      }}
      className={cn(
        distributionGrid,
        'h-64 cursor-pointer rounded-md body-2 text-base -outline-offset-2 outline-focus hover:bg-surface-hover focus-visible:outline-2',
      )}
    >
      <div className="flex min-w-0 items-center gap-12">
        <ParentCryptoCurrencyIcon currency={currency} withTooltip />
        <div className="min-w-0">
          {parentName && <div className="truncate body-3 text-muted">{parentName}</div>}
          <Tooltip delay={NAME_DELAY} content={name}>
            <div className="truncate">{name}</div>
          </Tooltip>
        </div>
      </div>
      <div className="flex items-center gap-8">
        {distribution > 0 && (
          <>
            <span className="w-56 tabular-nums">{writePercent(percent, 0)}</span>
            <AllocationBar progressColor={color} progress={isVisible ? percent : 0} />
          </>
        )}
      </div>
      <span className="truncate text-end">
        <FormattedAmount showCode val={amount} unit={unit} />
      </span>
      <span className="truncate text-end">
        {distribution > 0 ? (
          <CounterValue disableRounding currency={currency} value={amount} />
        ) : (
          '-'
        )}
      </span>
      <AccountMenu
        account={account}
        parentAccount={parent}
        isOpen={isMenuOpen}
        onOpenChange={setMenuOpen}
      />
    </div>
  )
}
