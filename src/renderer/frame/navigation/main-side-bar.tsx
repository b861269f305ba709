import { useTranslation } from '#core/display/use-translation.ts'
import {
  Coins,
  CoinsFill,
  Compass,
  CreditCard,
  CreditCardFill,
  Devices,
  Exchange,
  ExchangeFill,
  Home,
  HomeFill,
  Pay,
  PayFill,
  Wallet,
} from '#design/norva/icons/icon-set.tsx'
import type { SideBarKey } from '#renderer/shell/routes/side-bar-routes.ts'
import { SideBar, SideBarCollapseToggle, SideBarItem, type SideBarItemProps } from './side-bar.tsx'
import { SideBarLogo } from './side-bar-logo.tsx'
import { type SideBarViewModel, useSideBarViewModel } from './use-side-bar-view-model.ts'

export const MainSideBar = () => <SideBarView {...useSideBarViewModel()} />

export function SideBarView(model: SideBarViewModel) {
  const { navRef, collapsed, handleCollapsedChange, active, handleActiveChange, hasRoom } = model
  const { t } = useTranslation()
  return (
    <SideBar
      ref={navRef}
      collapsed={collapsed}
      onCollapsedChange={handleCollapsedChange}
      active={active}
      onActiveChange={handleActiveChange}
      className="h-full shrink-0 overflow-y-auto pt-0 scrollbar-none"
    >
      <div className="-mx-12 mb-8 flex h-72 shrink-0 items-center overflow-hidden px-24">
        <SideBarLogo collapsed={collapsed} />
      </div>
      {useEntries(model).map(
        entry => hasRoom(entry.value) && <SideBarItem key={entry.value} {...entry} />,
      )}
      <div className="mt-auto flex flex-col gap-4">
        {hasRoom('manager') && (
          <SideBarItem value="manager" icon={Devices} label={t('sidebar.manager')} />
        )}
        <SideBarCollapseToggle />
      </div>
    </SideBar>
  )
}

type Entry = SideBarItemProps & { value: SideBarKey }

function useEntries(model: SideBarViewModel): Entry[] {
  const { t } = useTranslation()
  return [
    { value: 'home', icon: Home, activeIcon: HomeFill, label: t('sidebar.home') },
    {
      value: 'accounts',
      icon: Wallet,
      label: t('sidebar.accounts'),
      disabled: model.isAccountsDisabled,
      tooltipContent: model.isAccountsDisabled && t('sidebar.noAccounts'),
    },
    { value: 'swap', icon: Exchange, activeIcon: ExchangeFill, label: t('sidebar.swap') },
    { value: 'earn', icon: Coins, activeIcon: CoinsFill, label: model.earnLabel },
    {
      value: 'discover',
      icon: Compass,
      label: t('sidebar.catalog'),
      disabled: model.isDiscoverDisabled,
      tooltipContent: model.isDiscoverDisabled && t('sidebar.noCatalog'),
    },
    model.isPayTabEnabled
      ? { value: 'paytab', icon: Pay, activeIcon: PayFill, label: t('sidebar.paytab') }
      : {
          value: 'card',
          icon: CreditCard,
          activeIcon: CreditCardFill,
          label: t('sidebar.card'),
          disabled: model.isCardDisabled,
        },
  ]
}
