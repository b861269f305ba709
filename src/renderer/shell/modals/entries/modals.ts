import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { ModalEntries } from '../modal-entries.ts'
import type { ConnectDeviceRequest } from './device/connect-device-modal.tsx'
import type { PlatformExchangeRequest } from './device/platform-exchange-start-modal.tsx'

type ForAccount = { account: AccountLike; parentAccount?: Account | undefined }

/** What a request from outside may bring. */
type AccountRequest = Partial<ForAccount> & {
  recipient?: string | undefined
  /** In the smallest unit. */
  amount?: BigNumber | undefined
}

declare module '../../store/modals.slice.ts' {
  interface ModalData {
    MODAL_CONNECT_DEVICE: ConnectDeviceRequest
    MODAL_DELEGATE: AccountRequest | undefined
    MODAL_DISABLE_PASSWORD: undefined
    MODAL_LOTTIE_DEBUGGER: undefined
    MODAL_NO_FUNDS_STAKE: ForAccount & { entryPoint?: string | undefined }
    MODAL_PASSWORD: undefined
    MODAL_PLATFORM_EXCHANGE_START: PlatformExchangeRequest
    MODAL_START_STAKE: ForAccount & { source?: string | undefined }
  }
}

export const modals = {
  MODAL_CONNECT_DEVICE: () => import('./device/connect-device-modal.tsx'),
  MODAL_DISABLE_PASSWORD: () => import('./password/disable-password-modal.tsx'),
  MODAL_LOTTIE_DEBUGGER: () => import('./debug/animation-debugger-modal.tsx'),
  MODAL_NO_FUNDS_STAKE: () => import('./staking/no-funds-stake-modal.tsx'),
  MODAL_PASSWORD: () => import('./password/password-modal.tsx'),
  MODAL_PLATFORM_EXCHANGE_START: () => import('./device/platform-exchange-start-modal.tsx'),
  MODAL_START_STAKE: () => import('./staking/start-stake-modal.tsx'),
} satisfies ModalEntries
