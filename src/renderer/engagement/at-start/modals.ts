import type { LanguageId } from '#renderer/shell/i18n/languages.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_SYSTEM_LANGUAGE: { osLanguage: LanguageId }
    MODAL_UPDATED_TERMS: undefined
  }
}

export const modals = {
  MODAL_SYSTEM_LANGUAGE: () => import('./system-language-prompt.tsx'),
  MODAL_UPDATED_TERMS: () => import('./updated-terms-popup.tsx'),
} satisfies ModalEntries
