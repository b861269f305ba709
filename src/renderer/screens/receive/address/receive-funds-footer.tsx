import { VerifyOrContinueFooter } from '#design/older/steps/step-buttons.tsx'
import type { ReceiveStepProps } from '../dialog/receive-steps.ts'
import { useHasStakingSuggestion } from '../staking/use-has-staking-suggestion.ts'

export function ReceiveFundsFooter(props: ReceiveStepProps) {
  const { isAddressVerified, isDeviceSkipped, onResetSkip, transitionTo, closeModal } = props
  const hasSuggestion = useHasStakingSuggestion(props)
  if (!isAddressVerified && !isDeviceSkipped) return null

  function verify() {
    onResetSkip()
    transitionTo('device')
  }

  return (
    <VerifyOrContinueFooter
      onVerify={isDeviceSkipped ? verify : undefined}
      isLast={!hasSuggestion}
      onContinue={() => (hasSuggestion ? transitionTo('staking') : closeModal())}
    />
  )
}
