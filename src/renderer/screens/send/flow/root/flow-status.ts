import {
  isRefusal,
  type SendSigningState,
} from '#renderer/screens/flow-frame/signing/use-send-signing-state.ts'
import type { SendFlowStatus } from '../flow-types.ts'

export function getFlowStatus({ optimisticOperation, error }: SendSigningState): SendFlowStatus {
  if (optimisticOperation) return 'success'
  if (!error) return 'idle'
  return isRefusal(error) ? 'failure' : 'error'
}
