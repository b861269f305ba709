import { type AppLanguage, LANGUAGES, type LanguageId } from './languages.ts'
import { languagesWithTexts } from './translations.ts'

/** Languages to choose from: those given, or all that have texts. */
export function useLanguages(locales: readonly LanguageId[] = languagesWithTexts) {
  const languages = Object.fromEntries(locales.map(id => [id, LANGUAGES[id]])) as Partial<
    Record<LanguageId, AppLanguage>
  >
  return { locales, languages }
}
