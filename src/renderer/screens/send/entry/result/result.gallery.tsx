import { makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { LockedDeviceError, UserRefusedOnDevice } from '#core/errors/device-errors.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import type { SendSigningState } from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import { SendFlowDialogBody } from '../../flow/dialog/send-flow-dialog-body.tsx'
import type { SendFlowStep } from '../../flow/steps.ts'
import { FlowAt } from '../flow-at.tsx'

const sent = { optimisticOperation: makeTestOperation('account') }
const failed = (error: Error, signed = false) => ({ error, signed })

const show =
  (step: SendFlowStep, operation: Partial<SendSigningState> = {}) =>
  () => (
    <FlowAt step={step} operation={operation}>
      <SendFlowDialogBody isOpen />
    </FlowAt>
  )

export const Sent = show('CONFIRMATION', sent)
export const Paid = show('PAY_SUCCESS', sent)
export const Refused = show('CONFIRMATION', failed(new UserRefusedOnDevice()))
export const Locked = show('CONFIRMATION', failed(new LockedDeviceError()))
export const NotSigned = show('CONFIRMATION', failed(new Error('A fault of the device')))
export const RefusedByNetwork = show('CONFIRMATION', failed(new Error('Missing inputs'), true))
export const MaybeSent = show('CONFIRMATION', failed(new NetworkDown(), true))
export const WithoutMemo = show('SKIP_MEMO_CONFIRMATION')
