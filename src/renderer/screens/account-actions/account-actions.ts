import { useLocation, useNavigate } from 'react-router'
import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { useRampCatalogCurrencies, useSwapCurrencyIds } from '#design/host/host.ts'
import { buildSwapDefaultParams } from '#design/older/banners/swap-route.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { useStakeNavigation } from '#renderer/shell/stake-programs/use-stake-navigation.ts'
import { useStakePrograms } from '#renderer/shell/stake-programs/use-stake-programs.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { buildExchangeState, type ExchangeMode } from './exchange-state.ts'
import { isSwapEntryAvailable } from './swap-entry.ts'

export type AccountActionId = 'receive' | 'send' | 'swap' | 'buy' | 'sell' | 'earn'

/** Something that can be done with an account or a token account. */
export type AccountAction = {
  id: AccountActionId
  /** It takes from what is there, and there must be something. */
  needsFunds: boolean
  isOffered(account: AccountLike): boolean
  open(account: AccountLike, parentAccount: Account | undefined): void
}

/** In the order in which pages show them. `source` names the page in events. */
export function useAccountActions(source: string): AccountAction[] {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { data: swapIds } = useSwapCurrencyIds()
  const { isCurrencyAvailable } = useRampCatalogCurrencies()
  const { getCanStakeCurrency } = useStakePrograms()
  const { navigateToStakeForAccount } = useStakeNavigation()
  const canExchange = useWayTo('/exchange') !== undefined
  const isSwapAvailable = useWayTo('/swap') !== undefined

  const idOf = (account: AccountLike) => getAccountCurrency(account).id
  const exchange =
    (mode: ExchangeMode): AccountAction['open'] =>
    (account, parentAccount) => {
      const currency = getAccountCurrency(account)
      const options = { currency, returnTo: pathname, account, parentAccount }
      void navigate('/exchange', { state: buildExchangeState(mode, options) })
    }

  return [
    {
      id: 'receive',
      needsFunds: false,
      isOffered: () => true,
      open: (account, parentAccount) =>
        void dispatch(openModal('MODAL_RECEIVE', { account, parentAccount, sourcePage: source })),
    },
    {
      id: 'send',
      needsFunds: true,
      isOffered: account => hasTokenAccountType(account) || sendFeatures.canSend(account.currency),
      open: (account, parentAccount) =>
        void dispatch(openModal('MODAL_SEND', { account, parentAccount })),
    },
    {
      id: 'swap',
      needsFunds: true,
      isOffered: account =>
        isSwapEntryAvailable('desktop', {
          isCurrencySupported: swapIds.includes(idOf(account)),
          isSwapAvailable,
        }),
      open: (account, parentAccount) => {
        const defaultCurrency = getAccountCurrency(account)
        const options = { defaultCurrency, fromPath: pathname, account, parentAccount }
        void navigate('/swap', { state: buildSwapDefaultParams(options) })
      },
    },
    {
      id: 'buy',
      needsFunds: false,
      isOffered: account => canExchange && isCurrencyAvailable(idOf(account), 'onRamp'),
      open: exchange('buy'),
    },
    {
      id: 'sell',
      needsFunds: true,
      isOffered: account => canExchange && isCurrencyAvailable(idOf(account), 'offRamp'),
      open: exchange('sell'),
    },
    {
      id: 'earn',
      needsFunds: true,
      isOffered: account => getCanStakeCurrency(idOf(account)),
      open: (account, parentAccount) =>
        void navigateToStakeForAccount(account, parentAccount, { returnTo: pathname, source }),
    },
  ]
}
