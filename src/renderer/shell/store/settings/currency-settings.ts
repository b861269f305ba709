import { createSelector } from '@reduxjs/toolkit'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { findCoinModuleOf } from '#core/coin-modules/coin-module-registry.ts'
import type { CryptoOrTokenCurrency, Unit } from '#core/currencies/currency.ts'
import type { AccountLike } from '#core/model/account.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { RendererState } from '../renderer-state.ts'
import type { SettingsState } from './settings-state.ts'

export type CurrencySettings = {
  /** From so many blocks on, an operation counts as confirmed. */
  confirmationsNb: number
  unit: Unit
}

type CurrencySettingsDefaults = {
  /** Missing where the user has no choice. */
  confirmationsNb?: CoinModuleDescriptor['confirmations']
  unit: Unit
}

export function getCurrencySettingsDefaults(
  currency: CryptoOrTokenCurrency,
): CurrencySettingsDefaults {
  const unit = currency.units[0]
  const module = currency.type === 'CryptoCurrency' ? findCoinModuleOf(currency) : undefined
  return { confirmationsNb: module?.confirmations, unit }
}

export const currencySettingsSelector = createSelector(
  [
    (settings: SettingsState) => settings.currenciesSettings,
    (_: SettingsState, currency: CryptoOrTokenCurrency) => currency,
  ],
  (currenciesSettings, currency): CurrencySettings => {
    const stored = currenciesSettings[currency.ticker]
    const defaults = getCurrencySettingsDefaults(currency)
    return {
      confirmationsNb: stored?.confirmationsNb ?? defaults.confirmationsNb?.def ?? 0,
      unit: findOwnUnit(currency, stored?.unit) ?? defaults.unit,
    }
  },
)

/** Anyone can give a token the ticker of another currency, whose units would falsify its amounts. */
function findOwnUnit(currency: CryptoOrTokenCurrency, stored: Unit | undefined): Unit | undefined {
  return currency.units.find(
    ({ code, magnitude }) => code === stored?.code && magnitude === stored.magnitude,
  )
}

export function accountUnitSelector({ settings }: RendererState, account: AccountLike): Unit {
  return currencySettingsSelector(settings, getAccountCurrency(account)).unit
}
