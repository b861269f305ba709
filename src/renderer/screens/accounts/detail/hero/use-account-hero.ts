import { useMemo, useState } from 'react'
import { getAccountCurrency, getParentAccount } from '#core/accounts/account-parts.ts'
import { isAccountEmpty } from '#core/accounts/account-state.ts'
import { track } from '#core/analytics/track.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import type { Account, AccountLike } from '#core/model/account.ts'
import {
  type AccountAction,
  useAccountActions,
} from '#renderer/screens/account-actions/account-actions.ts'
import type { HeroAction } from '#renderer/screens/account-actions/account-detail-hero-actions.tsx'
import {
  blacklistedTokenIdsSelector,
  counterValueCurrencySelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAmountWriter } from '#renderer/shell/store/settings/use-amount-writer.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { listShownHoldings } from '../../account-value.ts'
import type { AssetPickerProps, AssetPickerRow } from './account-asset-picker-dialog.tsx'

const PAGE = 'Account'

/** What the user can do here. Where several assets can be meant, a dialog asks which. */
export function useAccountHero(account: Account) {
  const hiddenTokenIds = useAppSelector(blacklistedTokenIdsSelector)
  const holdings = useMemo(
    () => listShownHoldings(account, hiddenTokenIds),
    [account, hiddenTokenIds],
  )
  const isEmpty = isAccountEmpty(account)
  const offered = useAccountActions(PAGE).filter(
    action => holdings.some(action.isOffered) && !(isEmpty && action.needsFunds),
  )
  const [chosen, choose] = useState<{ action?: AccountAction; isOpen: boolean }>({ isOpen: false })
  const toRows = useRowWriter()

  const listTargets = ({ needsFunds, isOffered }: AccountAction) =>
    needsFunds
      ? holdings.filter(holding => isOffered(holding) && holding.spendableBalance.gt(0))
      : [account]
  const open = (action: AccountAction, target: AccountLike) =>
    action.open(target, getParentAccount(target, [account]))

  const picker: AssetPickerProps = {
    open: chosen.isOpen,
    rows: chosen.action ? toRows(listTargets(chosen.action)) : [],
    onClose: () => choose({ ...chosen, isOpen: false }),
    onSelect(id) {
      const target = holdings.find(holding => holding.id === id)
      choose({ ...chosen, isOpen: false })
      if (chosen.action && target) open(chosen.action, target)
    },
  }
  return {
    isEmpty,
    picker,
    fundingActions: offered.filter(({ needsFunds }) => !needsFunds).map(({ id }) => id),
    actions: offered.map(
      (action): HeroAction => ({
        id: action.id,
        state: listTargets(action).length > 0 ? 'active' : 'inactive',
      }),
    ),
    runAction(id: string) {
      const action = offered.find(action => action.id === id)
      const [target, ...others] = action ? listTargets(action) : []
      if (!action || !target) return
      void track('button_clicked', { button: id, page: PAGE, currency: account.currency.id })
      if (others.length > 0) choose({ action, isOpen: true })
      else open(action, target)
    },
  }
}

/** The most valuable at the top, as on the page. */
function useRowWriter() {
  const to = useAppSelector(counterValueCurrencySelector)
  const calculate = useCalculateCountervalueCallback({ to })
  const write = useAmountWriter()
  return (holdings: readonly AccountLike[]): AssetPickerRow[] =>
    holdings
      .map(holding => {
        const currency = getAccountCurrency(holding)
        return { holding, currency, value: calculate(currency, holding.balance) }
      })
      .sort((a, b) => Number(b.value ?? 0) - Number(a.value ?? 0))
      .map(({ holding, currency, value }) => ({
        id: holding.id,
        currencyId: currency.id,
        ticker: currency.ticker,
        name: currency.name,
        countervalue: value && write(to.units[0], value),
        cryptoAmount: write(currency.units[0], holding.balance),
      }))
}
