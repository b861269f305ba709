import { useState } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { Select } from '#design/norva/menus/select.tsx'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { findCardOrigin } from '#renderer/screens/buy-sell/card-origin.ts'
import {
  localeSelector,
  userLocaleSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { cardCountries, findCardCountry } from './card-countries.ts'

const COUNTRY_KEY = 'card-country'

/** Where the card's holder lives. Nothing leads here as long as nobody reads the choice. */
export default function CardCountryPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const origin = findCardOrigin(useLocation().state)
  const locale = useAppSelector(localeSelector)
  const userLocale = useAppSelector(userLocaleSelector)
  const [chosen, choose] = useState(() => localStorage.getItem(COUNTRY_KEY))

  function remember(country: string): void {
    localStorage.setItem(COUNTRY_KEY, country)
    choose(country)
  }

  return (
    <div className="flex flex-col gap-24">
      <PageHeader
        title={t('payTab.cardCountry.title')}
        onBack={() => void (origin ? navigate(origin) : navigate(-1))}
      />
      <Select
        className="max-w-400"
        label={t('payTab.cardCountry.label')}
        items={listCountries(locale)}
        value={findCardCountry(chosen, userLocale)}
        onValueChange={remember}
      />
    </div>
  )
}

function listCountries(locale: string) {
  const names = new Intl.DisplayNames(locale, { type: 'region' })
  return Object.entries(cardCountries)
    .map(([region, value]) => ({ value, label: names.of(region) ?? region }))
    .toSorted((a, b) => a.label.localeCompare(b.label, locale))
}
