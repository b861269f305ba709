import { useCallback } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { buildSwapDefaultParams } from '#design/older/banners/swap-route.ts'
import {
  buildExchangeState,
  buildOpenExchangeState,
  type ExchangeMode,
} from '#renderer/screens/account-actions/exchange-state.ts'
import { useAccountChoice } from './use-account-choice.ts'

type BuySellOptions = {
  /** All currencies behind one market: with several the user says which. */
  currencyIds?: readonly string[] | undefined
  source?: string | undefined
}

export const useNavigateToBuy = () => ({ navigateToBuy: useBuySellNavigation('buy') })
export const useNavigateToSell = () => ({ navigateToSell: useBuySellNavigation('sell') })

function useBuySellNavigation(mode: ExchangeMode) {
  const navigate = useNavigate()
  const { pathname: returnTo } = useLocation()
  const chooseAccount = useAccountChoice()
  return useCallback(
    (
      currency?: CryptoOrTokenCurrency,
      ticker?: string,
      { currencyIds = [], source }: BuySellOptions = {},
    ) => {
      const open = (state: object) => void navigate('/exchange', { state })
      if (!currency) return open(buildOpenExchangeState(mode, returnTo, ticker))

      const ids = [...new Set(currencyIds.filter(Boolean))]
      chooseAccount({
        currencyIds: ids.length > 1 ? ids : [currency.id],
        useCase: mode,
        source,
        onAccount: (account, parentAccount) =>
          open(
            buildExchangeState(mode, {
              currency: account ? getAccountCurrency(account) : currency,
              returnTo,
              account,
              parentAccount,
            }),
          ),
      })
    },
    [mode, navigate, returnTo, chooseAccount],
  )
}

export function useNavigateToSwap() {
  const navigate = useNavigate()
  const { pathname: fromPath } = useLocation()
  const chooseAccount = useAccountChoice()
  const navigateToSwap = useCallback(
    (currency?: CryptoOrTokenCurrency, { source }: { source?: string | undefined } = {}) => {
      if (!currency) return void navigate('/swap', { state: { from: fromPath } })
      chooseAccount({
        currencyIds: [currency.id],
        useCase: 'swap',
        source,
        onAccount(account, parentAccount) {
          const options = { defaultCurrency: currency, fromPath, account, parentAccount }
          void navigate('/swap', { state: buildSwapDefaultParams(options) })
        },
      })
    },
    [navigate, fromPath, chooseAccount],
  )
  return { navigateToSwap }
}
