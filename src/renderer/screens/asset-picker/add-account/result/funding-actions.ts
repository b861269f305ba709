import { useNavigate } from 'react-router'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import { isCurrencyTradeable } from '#design/host/host.ts'
import { ArrowDown, Plus } from '#design/norva/icons/icon-set.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { getAccountForCurrency } from '../flow/account-for-currency.ts'

/** The ways to get the first coins into a new account. There is always one. */
export function useFundingActions(currency: CryptoOrTokenCurrency) {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()

  const receive = {
    id: 'receive',
    icon: ArrowDown,
    run(main: Account) {
      const { account, parent } = getAccountForCurrency(main, currency)
      setDrawer()
      dispatch(openModal('MODAL_RECEIVE', { account, parentAccount: parent }))
    },
  }
  const buy = {
    id: 'buy',
    icon: Plus,
    run(main: Account) {
      setDrawer()
      const state = { currency: currency.id, account: main.id, mode: 'buy' }
      void navigate('/exchange', { state })
    },
  }
  return isCurrencyTradeable('BUY', currency) ? [receive, buy] : [receive]
}
export type FundingAction = ReturnType<typeof useFundingActions>[number]
