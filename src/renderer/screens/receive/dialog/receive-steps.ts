import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { FlowStepProps } from '#design/older/steps/flow-stepper.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'

/** "receiveOptions" comes before the dialog, in one of its own. */
export type ReceiveStepId = 'receiveOptions' | 'account' | 'device' | 'receive' | 'staking'

/** What the device said: nothing yet, yes, or no. */
export type AddressVerification = {
  isAddressVerified: boolean | null
  verifyAddressError: Error | null
}

/** What all steps share. A family's own steps get the same. */
export type ReceiveFlow = AddressVerification & {
  account: AccountLike | undefined
  parentAccount: Account | undefined
  /** The one that the user expects, if it is no coin. */
  token: TokenCurrency | undefined
  receiveTokenMode: boolean
  startWithWarning: boolean
  device: Device | null
  /** The user goes on without comparing the address on a device. */
  isDeviceSkipped: boolean
  eventType: string | undefined
  currencyName: string | undefined
  onChangeAccount(account: AccountLike, parentAccount?: Account): void
  onChangeToken(token: TokenCurrency | null): void
  onChangeAddressVerified(isVerified: boolean | null, error?: Error | null): void
  onSkipDevice(): void
  onResetSkip(): void
  closeModal(): void
}

export type ReceiveStepProps = FlowStepProps<ReceiveFlow>

export const getReceiveFlowCategory = (eventType: string | undefined) =>
  eventType ? `Receive Flow (${eventType})` : 'Receive Flow'
