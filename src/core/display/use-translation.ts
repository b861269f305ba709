import { useContext } from 'react'
import { I18nContext, useTranslation as useProvidedTranslation } from 'react-i18next'
import { defineError } from '#core/errors/typed-error.ts'

export const MissingI18nProviderError = defineError('MissingI18nProviderError')

/** Without a provider the library would quietly show the keys. */
export function useTranslation() {
  if (!useContext(I18nContext)?.i18n) {
    throw new MissingI18nProviderError('useI18n was called outside of an <I18nProvider>')
  }
  return useProvidedTranslation()
}
