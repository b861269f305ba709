import { useNavigate } from 'react-router'
import { flattenAccounts, getAccountCurrency } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import { SyncShownAccount } from '#core/sync/sync-components.tsx'
import { useTheme } from '#design/older/kit/theme/theme-providers.tsx'
import { Box } from '#design/older/layout/box.tsx'
import { useContrastedCurrencyColor } from '#design/wallet/currency/contrasted-currency-color.ts'
import { RecentTransactionsSection } from '#renderer/screens/asset/lists/recent-transactions-section.tsx'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { useAccountFromRoute } from '#renderer/shell/routes/account-route.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { countervalueFirstSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { CurrencyCustomBanner } from '../../banners/currency-custom-banner.tsx'
import { CurrencyStatusBanners } from '../../banners/currency-status-banners.tsx'
import { OutlinedCard } from '../../rows/outlined-card.ts'
import { AccountBalanceSummary } from './balance/account-balance-summary.tsx'
import { PerpsAccountBanner } from './banners/perps-account-banner.tsx'
import { AccountHeaderRow } from './header/account-header-row.tsx'
import { AccountNftEntryPoint } from './nft/account-nft-entry-point.tsx'
import { AccountTokensList } from './tokens/account-tokens-list.tsx'

/** The older page of an account, or of one token account. */
export default function AccountPage() {
  const { account, parentAccount, mainAccount } = useAccountFromRoute()
  return (
    account && (
      <AccountPageBody
        key={account.id}
        account={account}
        parentAccount={parentAccount}
        mainAccount={mainAccount}
      />
    )
  )
}

type Props = { account: AccountLike; parentAccount: Account | undefined; mainAccount: Account }

function AccountPageBody({ account, parentAccount, mainAccount }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const openPerps = useWayTo(useFeature('kfbPerpsKovaApp').enabled ? '/perps' : undefined)
  const dispatch = useAppDispatch()
  const countervalueFirst = useAppSelector(countervalueFirstSelector)
  const currency = getAccountCurrency(account)
  const color = useContrastedCurrencyColor(currency, useTheme().colors.background.card)
  const family = getFamilyUiModule(getCurrencyFamily(mainAccount.currency))
  return (
    <Box gap={24}>
      <TrackPage
        category="Account"
        currency={currency.id}
        operationsLength={account.operations.length}
      />
      <SyncShownAccount accountId={mainAccount.id} />
      <AccountHeaderRow
        showBackButton
        account={account}
        parentAccount={parentAccount}
        onBack={() => void navigate(-1)}
      />
      <div className="flex flex-col gap-12 empty:hidden">
        <CurrencyCustomBanner currency={mainAccount.currency} />
        <CurrencyStatusBanners currency={mainAccount.currency} />
        <PerpsAccountBanner isVisible={openPerps !== undefined} onOpenPerps={() => openPerps?.()} />
      </div>
      <OutlinedCard p={5}>
        <AccountBalanceSummary
          account={account}
          mainAccount={mainAccount}
          chartColor={color}
          countervalueFirst={countervalueFirst}
          setCountervalueFirst={countervalueFirst =>
            dispatch(updateSettings({ countervalueFirst }))
          }
        />
      </OutlinedCard>
      {account.type === 'Account' && (
        <>
          {family?.StakeBanner && <family.StakeBanner account={account} />}
          <AccountNftEntryPoint account={account} />
        </>
      )}
      {family?.AccountPageSection && (
        <family.AccountPageSection account={account} parentAccount={parentAccount ?? null} />
      )}
      {account.type === 'Account' && <AccountTokensList account={account} />}
      <RecentTransactionsSection
        title={t('history.title')}
        accountIds={flattenAccounts([account]).map(({ id }) => id)}
        trackingPage="Account"
        trackingCurrencyId={currency.id}
        backPath={getAccountUrl(account.id, parentAccount?.id)}
      />
    </Box>
  )
}
