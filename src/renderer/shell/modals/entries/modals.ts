import type { ModalEntries } from '../modal-entries.ts'
import type { ConnectDeviceRequest } from './device/connect-device-modal.tsx'
import type { PlatformExchangeRequest } from './device/platform-exchange-start-modal.tsx'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_CONNECT_DEVICE: ConnectDeviceRequest
    MODAL_DISABLE_PASSWORD: undefined
    MODAL_LOTTIE_DEBUGGER: undefined
    MODAL_PASSWORD: undefined
    MODAL_PLATFORM_EXCHANGE_START: PlatformExchangeRequest
  }
}

export const modals = {
  MODAL_CONNECT_DEVICE: () => import('./device/connect-device-modal.tsx'),
  MODAL_DISABLE_PASSWORD: () => import('./password/disable-password-modal.tsx'),
  MODAL_LOTTIE_DEBUGGER: () => import('./debug/animation-debugger-modal.tsx'),
  MODAL_PASSWORD: () => import('./password/password-modal.tsx'),
  MODAL_PLATFORM_EXCHANGE_START: () => import('./device/platform-exchange-start-modal.tsx'),
} satisfies ModalEntries
