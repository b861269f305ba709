import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogForm } from '#design/norva/surfaces/dialog/dialog-form.tsx'
import { AmountInputSection, type AmountInputSectionProps } from '../input/amount-input-section.tsx'
import { QuickActionsRow } from '../quick-actions/quick-actions-row.tsx'
import type { QuickAction } from '../quick-actions/use-quick-actions.ts'
import { AmountFooter, type AmountFooterProps } from './amount-footer.tsx'

export type AmountStepViewProps = AmountInputSectionProps &
  AmountFooterProps & {
    quickActions: readonly QuickAction[]
    onReview(): void
    onGetFunds(): void
  }

export const AmountStepView = (props: AmountStepViewProps) => (
  <DialogForm onSubmit={props.reviewShowIcon ? props.onReview : props.onGetFunds}>
    <DialogBody data-testid="send-amount-step" className="gap-16">
      <AmountInputSection {...props} />
      <QuickActionsRow actions={props.quickActions} />
    </DialogBody>
    <AmountFooter {...props} />
  </DialogForm>
)
