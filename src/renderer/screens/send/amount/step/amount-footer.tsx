import { Suspense } from 'react'
import { Separator } from '#design/norva/media/separator.tsx'
import { DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { FeeLine, type FeeLineProps } from '../fees/fee-line.tsx'
import { AmountMessageText } from '../message/amount-message-text.tsx'
import { SendReviewButton, type SendReviewButtonProps } from '../review/send-review-button.tsx'
import { FamilyFooterRow } from './family-footer-row.tsx'

export type AmountFooterProps = FeeLineProps &
  SendReviewButtonProps & {
    /** Why the transfer cannot be sent with the sponsored fee. */
    sponsoredFeeError?: string | undefined
    /** Something that was paid for earlier is still arriving. */
    sponsoredRentNotice?: string | undefined
  }

export function AmountFooter(props: AmountFooterProps) {
  const { sponsoredFeeError, sponsoredRentNotice } = props
  return (
    <DialogFooter data-testid="send-amount-footer" className="flex-col gap-12 pt-16">
      {sponsoredFeeError && (
        <AmountMessageText
          message={{ type: 'error', text: sponsoredFeeError }}
          testId="send-sponsored-fee-error"
        />
      )}
      {sponsoredRentNotice && (
        <output>
          <AmountMessageText
            message={{ type: 'info', text: sponsoredRentNotice }}
            testId="send-sponsored-rent-arriving"
          />
        </output>
      )}
      <Separator />
      <FeeLine {...props} />
      {/* The dialog does not wait for the family's screens. */}
      <Suspense>
        <FamilyFooterRow />
      </Suspense>
      <SendReviewButton {...props} />
    </DialogFooter>
  )
}
