import { useState } from 'react'
import { Track, TrackPage } from '#core/analytics/track-components.tsx'
import type { CryptoCurrency, CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { SelectCurrency } from '#design/wallet/select/select-currency.tsx'
import { topLevelCurrenciesSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import {
  type CurrencySettings,
  currencySettingsSelector,
  getCurrencySettingsDefaults,
} from '#renderer/shell/store/settings/currency-settings.ts'
import { updateCurrencySettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { SelectRow } from '../rows/select-row.tsx'
import { SettingsSectionRow } from '../rows/settings-section.tsx'
import { NumberStepper } from './number-stepper.tsx'

export function CurrenciesSection() {
  const { t } = useTranslation()
  const currencies = useAppSelector(topLevelCurrenciesSelector)
  const [currency, setCurrency] = useState<(typeof currencies)[number]>()
  return (
    <div>
      <SettingsSectionRow
        title={t('settings.tabs.currencies')}
        desc={t('settings.currencies.desc')}
      >
        <SelectCurrency
          small
          minWidth={260}
          aria-label={t('settings.tabs.currencies')}
          placeholder={t('settings.currencies.selectPlaceholder')}
          currencies={currencies}
          value={currency ?? null}
          onChange={chosen => chosen && setCurrency(chosen)}
        />
      </SettingsSectionRow>
      {currency && (
        <>
          <TrackPage category="Settings" name="Currencies" currencyId={currency.id} />
          <Track onUpdate event="Crypto asset settings dropdown" currencyName={currency.name} />
          <CurrencySettingsRows key={currency.id} currency={currency} />
        </>
      )}
    </div>
  )
}

function CurrencySettingsRows({ currency }: { currency: CryptoCurrency | CryptoOrTokenCurrency }) {
  const { t } = useTranslation()
  const { confirmationsNb: range } = getCurrencySettingsDefaults(currency)
  const { confirmationsNb, unit } = useAppSelector(({ settings }) =>
    currencySettingsSelector(settings, currency),
  )
  const write = useCurrencySettingsWriter(currency)
  return (
    <>
      {range ? (
        <SettingsSectionRow
          inset
          title={t('settings.currencies.confirmationsNb')}
          desc={t('settings.currencies.confirmationsNbDesc')}
        >
          <Track onUpdate event="ConfirmationsNb" confirmationsNb={confirmationsNb} />
          <NumberStepper
            label={t('settings.currencies.confirmationsNb')}
            min={range.min}
            max={range.max}
            value={confirmationsNb}
            onChange={confirmationsNb => write({ confirmationsNb })}
          />
        </SettingsSectionRow>
      ) : (
        <SettingsSectionRow inset title={t('settings.currencies.placeholder')} />
      )}
      <Track onUpdate event="unit" unit={unit.code} />
      <SelectRow
        inset
        width={150}
        title={t('account.settings.unit.title')}
        desc={t('account.settings.unit.desc')}
        choices={currency.units.map(({ magnitude, code }) => ({
          value: String(magnitude),
          label: code,
        }))}
        value={String(unit.magnitude)}
        onChange={magnitude => {
          const unit = currency.units.find(unit => String(unit.magnitude) === magnitude)
          if (unit) write({ unit })
        }}
      />
    </>
  )
}

/** Reads the other setting only then: it may have changed while a number was typed. */
function useCurrencySettingsWriter(currency: CryptoOrTokenCurrency) {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  return (change: Partial<CurrencySettings>) => {
    const value = { ...currencySettingsSelector(getState().settings, currency), ...change }
    dispatch(updateCurrencySettings({ key: currency.ticker, value }))
  }
}
