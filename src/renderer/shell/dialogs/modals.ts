import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BRIDGE_SUNSET: { origin: string; appName: string }
    MODAL_HIDE_TOKEN: { token: Pick<TokenCurrency, 'id' | 'name'> }
  }
}

export const modals = {
  MODAL_BRIDGE_SUNSET: () => import('./bridge-sunset-modal.tsx'),
  MODAL_HIDE_TOKEN: () => import('./hide-token-modal.tsx'),
} satisfies ModalEntries
