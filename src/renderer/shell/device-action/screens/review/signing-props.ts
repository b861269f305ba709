import type { Account, AccountLike } from '#core/model/account.ts'
import type { TransactionCommon, TransactionStatus } from '#core/model/transaction.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

/** What the device is about to sign. */
export type SigningProps = {
  device: Device | null | undefined
  account: AccountLike
  parentAccount?: Account | null | undefined
  /** The embedded app that asks for it. */
  manifestId?: string | undefined
  manifestName?: string | undefined
}

export type TransactionSigningProps = SigningProps & {
  transaction: TransactionCommon
  status: TransactionStatus
}
