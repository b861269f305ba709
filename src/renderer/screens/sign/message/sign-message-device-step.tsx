import { signMessage } from '#device/tasks/use-sign-message.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import type { SignMessageRequest } from '../modals.ts'
import { toAppRequests } from '../transaction/use-signing-answer.ts'
import type { MessageAnswer } from './use-message-answer.ts'

type Props = Pick<SignMessageRequest, 'account' | 'message' | 'useApp' | 'dependencies'> & {
  onResult(answer: MessageAnswer): void
}

export function SignMessageDeviceStep({ account, message, useApp, dependencies, onResult }: Props) {
  return (
    <DeviceActionScreen
      action={signMessage}
      request={{ account, message, appName: useApp, dependencies: toAppRequests(dependencies) }}
      onResult={onResult}
    />
  )
}
