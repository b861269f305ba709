import { getTestedTexts, subscribeCopyConfigs } from '#core/config/copy-tests.ts'
import { setErrorLocale } from '#core/display/error-locale.ts'
import { setFlagSources } from '#core/feature-flags/feature-flags.ts'
import { englishTexts } from '#renderer/shell/i18n/english-texts.ts'
import { DEFAULT_LANGUAGE, type LanguageId } from '#renderer/shell/i18n/languages.ts'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { startAppListening } from '#renderer/shell/store/listeners.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import {
  languageSelector,
  localeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'

/** Texts and feature flags go by the user's language, now and after each change. */
export async function followLanguage({ dispatch, getState }: AppStore): Promise<void> {
  startAppListening({
    predicate: (_action, now, before) => languageSelector(now) !== languageSelector(before),
    effect: (_action, { getState }) => speak(languageSelector(getState())),
  })
  startAppListening({
    predicate: (_action, now, before) => localeSelector(now) !== localeSelector(before),
    effect: (_action, { getState }) => setErrorLocale(localeSelector(getState())),
  })
  setErrorLocale(localeSelector(getState()))
  followCopyTests()
  await speak(languageSelector(getState()))

  async function speak(language: LanguageId): Promise<void> {
    dispatch(setFlagSources({ language }))
    await i18n.changeLanguage(language)
    // A screen reader would read English texts aloud as if they were in the user's language.
    document.documentElement.lang = i18n.resolvedLanguage ?? DEFAULT_LANGUAGE.id
  }
}

/** While a test of other English texts runs, they take the place of the built-in ones. */
function followCopyTests(): void {
  const show = () => {
    const texts = { ...englishTexts, ...getTestedTexts() }
    i18n.addResourceBundle(DEFAULT_LANGUAGE.id, 'app', texts, false, true)
  }
  if (Object.keys(getTestedTexts()).length > 0) show()
  subscribeCopyConfigs(show)
}
