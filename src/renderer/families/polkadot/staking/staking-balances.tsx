import { bondMeetsMinimum, getActiveBond, getResources } from '#coins/polkadot/account.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { BalanceColumns } from '#renderer/screens/staking/positions/balance-columns.tsx'
import { localeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAccountUnit } from '#renderer/shell/store/settings/use-account-unit.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useStakingRules } from './use-staking-rules.ts'

/** How the balance parts, once something is bonded. */
export default function StakingBalances({ account }: { account: AccountLike }) {
  const isStaking = account.type === 'Account' && getResources(account)?.lockedBalance.gt(0)
  return isStaking ? <Balances account={account} /> : null
}

function Balances({ account }: { account: Account }) {
  const { t } = useTranslation()
  const unit = useAccountUnit(account)
  const locale = useAppSelector(localeSelector)
  const { minimumToNominate = 0n } = useStakingRules(account.currency.id) ?? {}
  const minimum = new BigNumber(String(minimumToNominate))
  const { unlockingBalance = new BigNumber(0), unlockedBalance = new BigNumber(0) } =
    getResources(account) ?? {}
  const active = getActiveBond(account)
  const minimumBondBalance = formatCurrencyUnit(unit, minimum, { showCode: true, locale })
  const isTooLittle = active.gt(0) && !bondMeetsMinimum(account, minimum)
  return (
    <BalanceColumns
      account={account}
      disableRounding
      columns={[
        {
          label: t('polkadot.lockedBalance'),
          tooltip: isTooLittle
            ? t('polkadot.bondedBalanceBelowMinimum', { minimumBondBalance })
            : t('polkadot.lockedTooltip'),
          value: active,
          isWarning: isTooLittle,
        },
        {
          label: t('polkadot.unlockingBalance'),
          tooltip: t('polkadot.unlockingTooltip'),
          value: unlockingBalance.minus(unlockedBalance),
          isOptional: true,
        },
        {
          label: t('polkadot.unlockedBalance'),
          tooltip: t('polkadot.unlockedTooltip'),
          value: unlockedBalance,
          isOptional: true,
        },
      ]}
    />
  )
}
