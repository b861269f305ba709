import type { ComponentType, ReactNode } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'

/** A sensitive address is reported without its path. */
export type OpenUrlOptions = { sensitive?: boolean }

export type SaveLogsRequest = {
  title: string
  defaultPath: string
  filters: { name: string; extensions: string[] }[]
}

export type KfbInfoDialogPayload = {
  title: string
  message: string
  linkText?: string
  linkHref?: string
}

export type ServiceIncident = {
  id: string
  name: string
  /** The newest update comes first. */
  incident_updates: { body: string }[]
  components: unknown[]
  shortlink?: string
}

/** A drawing that takes its size in pixels. */
type Glyph = ComponentType<{ size?: number; color?: string }>

export type DeviceActionErrorScreenProps = {
  t: (key: string, values?: Record<string, unknown>) => string
  error: Error
  onRetry?: (() => void) | undefined
  managerAppName?: string | undefined
  requireFirmwareUpdate?: boolean | undefined
  withExportLogs?: boolean | undefined
  list?: ReactNode
  supportLink?: string | undefined
  warning?: boolean | undefined
  Icon?: Glyph | undefined
}

export type DeviceActionLoadingScreenProps = { children?: ReactNode }

type Switch = { enabled: boolean; supportedCurrencyIds?: string[] | undefined }

export type FamilyUiModule = {
  operationDetails?: {
    /** By operation type, where the counterparty is no plain address. */
    addressCell?: Record<
      string,
      ComponentType<{ operation: Operation; currency: CryptoOrTokenCurrency }>
    >
  }
  /** The modal that speeds up or cancels the operation, if the family can. */
  handlesEditTransaction?(o: {
    account: AccountLike
    parentAccount?: Account | null | undefined
    mainAccount: Account
    operation: Operation
    bridge: AccountBridge
    featureFlags: { evm: Switch; bitcoin: Switch }
  }): { modalName: string; params: unknown } | undefined
}

export type WalletSyncEntryPointOptions = {
  entryPoint: string
  needEligibleDevice?: boolean | undefined
  onPress?: (() => void) | undefined
  onboardingNewDevice?: boolean | undefined
  variant?: string | undefined
}

export type WalletSyncEntryPoint = {
  shouldDisplayEntryPoint: boolean
  onClickEntryPoint(): void
  entryPointComponent: ComponentType<{ onPress(): void }>
  page: string
  openDrawer(): void
  closeDrawer(): void
  onPress?: (() => void) | undefined
}
