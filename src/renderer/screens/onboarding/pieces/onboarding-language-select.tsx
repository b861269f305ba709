import { useTranslation } from '#core/display/use-translation.ts'
import { Select } from '#design/norva/menus/select.tsx'
import { DEFAULT_LANGUAGE, isLanguageId, LANGUAGES } from '#renderer/shell/i18n/languages.ts'
import { languagesWithTexts } from '#renderer/shell/i18n/translations.ts'
import { setLanguage } from '#renderer/shell/store/settings/settings.slice.ts'
import { languageSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const items = languagesWithTexts.map(id => ({ value: id, label: LANGUAGES[id].label }))

/** The texts follow the store's language. */
export function OnboardingLanguageSelect() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const language = useAppSelector(languageSelector)
  return (
    <Select
      aria-label={t('onboarding.language')}
      className="w-208 justify-self-end"
      items={items}
      value={languagesWithTexts.includes(language) ? language : DEFAULT_LANGUAGE.id}
      onValueChange={value => isLanguageId(value) && dispatch(setLanguage(value))}
    />
  )
}
