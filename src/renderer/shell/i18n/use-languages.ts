import { type AppLanguage, LANGUAGE_IDS, LANGUAGES, type LanguageId } from './languages.ts'

/** Languages to choose from: those given, or all. */
export function useLanguages(locales: readonly LanguageId[] = LANGUAGE_IDS) {
  const languages = Object.fromEntries(locales.map(id => [id, LANGUAGES[id]])) as Partial<
    Record<LanguageId, AppLanguage>
  >
  return { locales, languages }
}
