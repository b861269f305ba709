import { Button } from '#design/components/buttons/button.tsx'
import { getFamilyPieces } from '../classic-send/family/send-family-fields.tsx'
import { SendSummaryStep } from '../classic-send/summary/send-summary-step.tsx'
import type { EditStepProps } from './edit-flow.ts'

/** Errors stand in the footer, beside the button that they block. */
export function EditSummaryStep(props: EditStepProps) {
  const { t, account, parentAccount, status, transitionTo } = props
  const hasFees = !!account && !!getFamilyPieces({ account, parentAccount })?.sendAmountFields
  return (
    <>
      <SendSummaryStep {...props} status={{ ...status, errors: {} }} />
      {hasFees && (
        <Button id="edit-change-fee-button" outlineGrey mt={3} onClick={() => transitionTo('fees')}>
          {t('operation.edit.fees.change')}
        </Button>
      )}
    </>
  )
}
