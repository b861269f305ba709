import { useTranslation } from '#core/display/use-translation.ts'
import { useGetSupportedFiatsQuery } from '#renderer/screens/market/select/supported-fiats-query.ts'
import { DEFAULT_LANGUAGE, isLanguageId } from '#renderer/shell/i18n/languages.ts'
import { useLanguages } from '#renderer/shell/i18n/use-languages.ts'
import {
  setLanguage,
  setTheme,
  updateSettings,
} from '#renderer/shell/store/settings/settings.slice.ts'
import {
  counterValueCurrencySelector,
  counterValueOptionsSelector,
  languageSelector,
  themeChoiceSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SelectRow } from '../rows/select-row.tsx'

export function LanguageRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { locales, languages } = useLanguages()
  const language = useAppSelector(languageSelector)
  return (
    <SelectRow
      title={t('settings.display.language')}
      desc={t('settings.display.languageDesc')}
      choices={locales.map(id => ({ value: id, label: languages[id]?.label ?? id }))}
      value={locales.includes(language) ? language : DEFAULT_LANGUAGE.id}
      onChange={value => isLanguageId(value) && dispatch(setLanguage(value))}
    />
  )
}

export function AppearanceRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const choices = {
    system: t('settings.display.themes.system'),
    light: t('settings.display.themes.light'),
    dark: t('settings.display.themes.dark'),
  }
  return (
    <SelectRow
      title={t('settings.display.theme')}
      desc={t('settings.display.themeDesc')}
      choices={Object.entries(choices).map(([value, label]) => ({ value, label }))}
      value={useAppSelector(themeChoiceSelector) ?? 'system'}
      onChange={value => dispatch(setTheme(value === 'light' || value === 'dark' ? value : null))}
    />
  )
}

/** The money in which values are written. */
export function CountervalueRow() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  useGetSupportedFiatsQuery() // fills the store
  return (
    <SelectRow
      isSearchable
      title={t('settings.display.counterValue')}
      desc={t('settings.display.counterValueDesc')}
      choices={useAppSelector(counterValueOptionsSelector)}
      value={useAppSelector(counterValueCurrencySelector).ticker}
      onChange={counterValue => dispatch(updateSettings({ counterValue }))}
    />
  )
}
