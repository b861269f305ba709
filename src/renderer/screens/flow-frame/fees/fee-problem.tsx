import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { type FeeOfPayment, useFeeProblem } from './use-fee-problem.ts'

/** Below the fee, whatever else there is to say. */
export function FeeProblem(payment: FeeOfPayment) {
  const problem = useFeeProblem(payment)
  return (
    problem && (
      <Text as="div" fontSize={2} color="orange" data-testid="fee-problem">
        <LocalizedErrorText error={problem} />
      </Text>
    )
  )
}
