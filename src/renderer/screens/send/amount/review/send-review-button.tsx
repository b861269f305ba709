import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'

export type SendReviewButtonProps = {
  reviewLabel: string
  /** With the maker's mark it leads to the device, without it to buying. */
  reviewShowIcon: boolean
  reviewDisabled: boolean
  reviewLoading: boolean
}

/** Submits the form of its step. */
export function SendReviewButton(props: SendReviewButtonProps) {
  const { reviewLabel, reviewShowIcon, reviewDisabled, reviewLoading } = props
  return (
    <ActionButton
      type="submit"
      size="lg"
      isFull
      // While it loads, it takes no clicks and keeps the focus.
      loading={reviewLoading}
      disabled={reviewDisabled && !reviewLoading}
      {...(reviewShowIcon
        ? { icon: TalisoLogo, 'data-testid': 'send-review-button' }
        : { 'data-testid': 'send-get-funds-button' })}
    >
      {reviewLabel}
    </ActionButton>
  )
}
