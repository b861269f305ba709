import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { hasStakingResources } from '#core/accounts/staking-resources.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { DistributionItem } from '#core/portfolio/distribution.ts'
import { useOpenEarnDrawer } from '#renderer/screens/earn/use-open-earn-drawer.ts'
import { ASSET_PAGE } from '#renderer/screens/market/market-data/asset-page-name.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'

type Item = Pick<DistributionItem, 'currency' | 'accounts'>

type AssetEarn =
  | { state: 'hidden' }
  | { state: 'banner'; label: string; subtitle: string; onClick(): void }
  | {
      state: 'earning'
      available: string
      deposit: string
      onTooltipOpenChange(isOpen: boolean): void
      onClick(): void
    }

/** Whether the asset earns rewards, or could. */
export function useAssetEarn({ currency, accounts }: Item): AssetEarn {
  const { t } = useTranslation()
  const write = useAmountWriter()
  const { getCanStakeCurrency } = useStakePrograms()
  const openEarnDrawer = useOpenEarnDrawer()

  const held = accounts.map(account => getAccountCurrency(account).id)
  const stakeable = [...new Set([...held, currency.id])].filter(getCanStakeCurrency)
  if (stakeable.length === 0) return { state: 'hidden' }

  function onClick() {
    void track('button_clicked', { button: 'earn', currency: currency.id, page: ASSET_PAGE })
    openEarnDrawer({ currencies: stakeable, source: ASSET_PAGE })
  }
  const available = sumOf(accounts, ({ spendableBalance }) => spendableBalance)
  const deposit = sumOf(accounts, getStaked)
  if (!deposit.isGreaterThan(0)) {
    return {
      state: 'banner',
      label: t('assetDetails.earn.banner.title', { ticker: currency.ticker }),
      subtitle: t('assetDetails.earn.banner.subtitle'),
      onClick,
    }
  }
  const unit = currency.units[0]
  const writeCoins = (coins: BigNumber) => write(unit, coins.shiftedBy(unit.magnitude))
  return {
    state: 'earning',
    available: writeCoins(available),
    deposit: writeCoins(deposit),
    onClick,
    onTooltipOpenChange(isOpen) {
      if (!isOpen) return
      void track('button_clicked', {
        button: 'market_stat_definition',
        currency: currency.id,
        type: 'available_balance',
        page: ASSET_PAGE,
      })
    },
  }
}

/** Where the account says what it has staked, the rest that cannot be spent earns nothing. */
const getStaked = (account: AccountLike) =>
  hasStakingResources(account)
    ? account.stakingResources.delegatedBalance
    : account.balance.minus(account.spendableBalance)

/** In whole coins: networks count the same asset with different decimals. */
function sumOf(accounts: readonly AccountLike[], read: (account: AccountLike) => BigNumber) {
  return accounts.reduce((sum, account) => {
    const magnitude = getAccountCurrency(account).units[0]?.magnitude ?? 0
    return sum.plus(read(account).shiftedBy(-magnitude))
  }, new BigNumber(0))
}
