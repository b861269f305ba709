import type { ExchangeOffer } from '#exchange/types/exchange.ts'
import type { ModalEntries } from '#renderer/shell/modals/modal-entries.ts'
import type { AppReceiveRequest } from './app-receive-modal.tsx'
import type { ConnectDeviceRequest } from './connect-device-modal.tsx'
import type { PlatformExchangeRequest } from './platform-exchange-start-modal.tsx'

export type CompleteExchangeOfApp = ExchangeOffer & {
  /** With the hash that the payment will have, once it is signed. */
  onResult(hash: Promise<string>): void
  onCancel(reason: Error): void
}

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    /** The swap's rooms show it. */
    MODAL_COMPLETE_EXCHANGE: CompleteExchangeOfApp
    MODAL_APP_RECEIVE: AppReceiveRequest
    MODAL_CONNECT_DEVICE: ConnectDeviceRequest
    MODAL_PLATFORM_EXCHANGE_START: PlatformExchangeRequest
  }
}

export const modals = {
  MODAL_APP_RECEIVE: () => import('./app-receive-modal.tsx'),
  MODAL_CONNECT_DEVICE: () => import('./connect-device-modal.tsx'),
  MODAL_PLATFORM_EXCHANGE_START: () => import('./platform-exchange-start-modal.tsx'),
} satisfies ModalEntries
