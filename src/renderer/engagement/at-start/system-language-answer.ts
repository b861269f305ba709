import type { LanguageId } from '#renderer/shell/i18n/languages.ts'

const KEY = 'answeredSystemLanguage'

/** Whether the user has said yes or no to this language. */
export function isSystemLanguageAnswered(osLanguage: LanguageId): boolean {
  return localStorage.getItem(KEY) === osLanguage
}

export function noteSystemLanguageAnswer(osLanguage: LanguageId): void {
  localStorage.setItem(KEY, osLanguage)
}
