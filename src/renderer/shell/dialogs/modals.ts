import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { LanguageId } from '#renderer/shell/i18n/languages.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BRIDGE_SUNSET: { origin: string; appName: string }
    MODAL_HIDE_TOKEN: { token: Pick<TokenCurrency, 'id' | 'name'> }
    MODAL_RELEASE_NOTES: undefined
    MODAL_RESTOVA_DISCOVER: undefined
    MODAL_SYSTEM_LANGUAGE: { osLanguage: LanguageId }
    MODAL_UPDATED_TERMS: undefined
  }
}

export const modals = {
  MODAL_BRIDGE_SUNSET: () => import('./bridge-sunset-modal.tsx'),
  MODAL_HIDE_TOKEN: () => import('./hide-token-modal.tsx'),
  MODAL_RELEASE_NOTES: () => import('./release-notes-modal.tsx'),
  MODAL_RESTOVA_DISCOVER: () => import('./restova-discover-modal.tsx'),
  MODAL_SYSTEM_LANGUAGE: () => import('./system-language-prompt.tsx'),
  MODAL_UPDATED_TERMS: () => import('./updated-terms-popup.tsx'),
} satisfies ModalEntries
