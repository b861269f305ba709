import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'

export type SendReviewButtonProps = {
  reviewLabel: string
  /** With the maker's mark it leads to the device, without it to buying. */
  reviewShowIcon: boolean
  reviewDisabled: boolean
  reviewLoading: boolean
  onReview(): void
  onGetFunds(): void
}

export function SendReviewButton(props: SendReviewButtonProps) {
  const { reviewLabel, reviewShowIcon, reviewDisabled, reviewLoading } = props
  return (
    <ActionButton
      size="lg"
      isFull
      // While it loads, it takes no clicks and keeps the focus.
      loading={reviewLoading}
      disabled={reviewDisabled && !reviewLoading}
      {...(reviewShowIcon
        ? { icon: TalisoLogo, onClick: props.onReview, 'data-testid': 'send-review-button' }
        : { onClick: props.onGetFunds, 'data-testid': 'send-get-funds-button' })}
    >
      {reviewLabel}
    </ActionButton>
  )
}
