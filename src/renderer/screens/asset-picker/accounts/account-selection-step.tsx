import type { AccountPair } from '#core/accounts/account-pairs.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Plus, Wallet } from '#design/norva/icons/icon-set.tsx'
import { VirtualList } from '#design/norva/long-lists/virtual-list.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { PERPETUALS_FLOW, parsePerpsFlow } from '#wallet-api/manifests/perpetuals-flow.ts'
import {
  type ModularDialogParams,
  modularDialogParamsSelector,
  modularDialogSourceSelector,
} from '../dialog/modular-dialog.slice.ts'
import { MarketEntryPoint } from '../opening/market-entry-point.ts'
import { type OnAccount, useOpenAssetFlow } from '../opening/use-open-asset-flow.ts'
import { ROW_HEIGHT } from '../rows/row-entries.ts'
import { ModularDrawerPageTracker } from '../tracking/modular-drawer-page-tracker.tsx'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import { useModularDialogTracking } from '../tracking/use-modular-dialog-tracking.ts'
import { ModularAccountRow } from './modular-account-row.tsx'
import { useAccountRows } from './use-account-rows.ts'

const PAGE = MODULAR_DRAWER_PAGE.MODULAR_ACCOUNT_SELECTION

type Props = {
  asset: CryptoOrTokenCurrency
  onAccountSelected?: ModularDialogParams['onAccountSelected']
  hideAddAccountButton?: boolean
  overridePageName?: string
  uiUseCase?: string | undefined
}

export function AccountSelectionStep(props: Props) {
  const { asset, onAccountSelected, hideAddAccountButton, overridePageName = PAGE } = props
  const { rows, accountTuples } = useAccountRows(asset)
  const { trackModularDialogEvent } = useModularDialogTracking()

  function choose(id: string) {
    const choice = findChoice(id, accountTuples)
    if (!choice) return
    trackModularDialogEvent('account_clicked', { currency: choice.currency, page: PAGE })
    onAccountSelected?.(choice.account, choice.parentAccount, asset)
  }

  return (
    <div className="flex min-h-0 grow flex-col gap-12">
      <ModularDrawerPageTracker page={overridePageName} />
      {rows.length === 0 ? (
        <NoAccounts asset={asset} />
      ) : (
        <div className="min-h-0 grow">
          <VirtualList
            items={rows}
            itemHeight={ROW_HEIGHT}
            renderItem={row => <ModularAccountRow account={row} onClick={() => choose(row.id)} />}
          />
        </div>
      )}
      {!hideAddAccountButton && <AddAccount {...props} />}
    </div>
  )
}

function findChoice(id: string, tuples: AccountPair[]) {
  const own = tuples.find(({ account }) => account.id === id)
  if (own) return { account: own.account, currency: own.account.currency.name }
  const { account, subAccount } = tuples.find(({ subAccount }) => subAccount?.id === id) ?? {}
  return subAccount
    ? { account: subAccount, parentAccount: account, currency: subAccount.token.ticker }
    : undefined
}

function AddAccount({ asset, onAccountSelected, uiUseCase }: Props) {
  const { t } = useTranslation()
  const source = useAppSelector(modularDialogSourceSelector)
  // Whoever asked for an account still waits for it when this dialog makes room for the drawer.
  const onLeave = useAppSelector(modularDialogParamsSelector)?.onClose
  const { trackModularDialogEvent } = useModularDialogTracking()
  const { openAddAccountFlow } = useOpenAssetFlow(
    { location: MarketEntryPoint.ADD_ACCOUNT },
    source,
  )

  function add() {
    trackModularDialogEvent('button_clicked', { button: 'Add a new account', page: PAGE })
    const select: OnAccount = (account, parentAccount) => {
      if (!onAccountSelected) return
      onAccountSelected(account, parentAccount, asset)
      setDrawer()
    }
    openAddAccountFlow(asset, select, onLeave)
  }

  return (
    <div className="flex shrink-0 flex-col gap-12 px-8 pb-24">
      {parsePerpsFlow(uiUseCase) === PERPETUALS_FLOW.legacy && (
        <Banner appearance="info" title={t('drawers.selectAccount.perpetualsBanner')} />
      )}
      <ActionButton isFull appearance="gray" icon={Plus} onClick={add}>
        {t('modularAssetDrawer.addAccount')}
      </ActionButton>
    </div>
  )
}

function NoAccounts({ asset }: Pick<Props, 'asset'>) {
  const { t } = useTranslation()
  return (
    <div className="flex grow flex-col items-center justify-center gap-16 text-center">
      <Spot icon={Wallet} size={72} appearance="muted" />
      <p className="body-2 text-balance text-muted">
        {t('modularAssetDrawer.noAccounts', { asset: asset.name })}
      </p>
    </div>
  )
}
