import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BRIDGE_SUNSET: { origin: string; appName: string }
    MODAL_HIDE_TOKEN: { token: Pick<TokenCurrency, 'id' | 'name'> }
    MODAL_RELEASE_NOTES: undefined
    MODAL_RESTOVA_DISCOVER: undefined
  }
}

export const modals = {
  MODAL_BRIDGE_SUNSET: () => import('./bridge-sunset-modal.tsx'),
  MODAL_HIDE_TOKEN: () => import('./hide-token-modal.tsx'),
  MODAL_RELEASE_NOTES: () => import('./release-notes-modal.tsx'),
  MODAL_RESTOVA_DISCOVER: () => import('./restova-discover-modal.tsx'),
} satisfies ModalEntries
