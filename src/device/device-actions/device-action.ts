import type { DeviceExchangeError } from '../commands/command-errors.ts'
import type { SessionJob } from '../kit/session-access.ts'

export type DeviceActionStatus = (typeof DeviceActionStatus)[keyof typeof DeviceActionStatus]
export const DeviceActionStatus = {
  NotStarted: 'NotStarted',
  Pending: 'Pending',
  Stopped: 'Stopped',
  Completed: 'Completed',
  Error: 'Error',
} as const

/** What the user must do on the device before the action can go on. */
export type UserInteractionRequired =
  (typeof UserInteractionRequired)[keyof typeof UserInteractionRequired]
export const UserInteractionRequired = {
  None: 'None',
  UnlockDevice: 'UnlockDevice',
  ConfirmOpenApp: 'ConfirmOpenApp',
  AllowSecureConnection: 'AllowSecureConnection',
  AllowListApps: 'AllowListApps',
  VerifyAddress: 'VerifyAddress',
  SignTransaction: 'SignTransaction',
  SignTypedData: 'SignTypedData',
  SignPersonalMessage: 'SignPersonalMessage',
  SignDelegationAuthorization: 'SignDelegationAuthorization',
  RegisterWallet: 'RegisterWallet',
} as const

/** Actions may add what their screens show, such as a step or a progress. */
export type IntermediateValue = { requiredUserInteraction: UserInteractionRequired }

export type DeviceActionState<
  Output,
  Intermediate extends IntermediateValue = IntermediateValue,
  Failure = DeviceExchangeError,
> =
  | { status: 'NotStarted' }
  | { status: 'Pending'; intermediateValue: Intermediate }
  | { status: 'Stopped' }
  | { status: 'Completed'; output: Output }
  | { status: 'Error'; error: Failure }

export type DeviceAction<
  Output,
  Intermediate extends IntermediateValue = IntermediateValue,
> = SessionJob<DeviceActionState<Output, Intermediate>>
