import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import {
  resetPayCardLoginIntro,
  selectHasSeenPayCardLoginIntro,
} from '#renderer/screens/pay/card/sign-in/login-intro.slice.ts'
import {
  resetCardOnboardingCompleted,
  selectCardSteps,
} from '#renderer/screens/pay/card/steps/card-steps.slice.ts'
import {
  resetPayCardFeatureTour,
  selectHasSeenPayCardFeatureTour,
} from '#renderer/screens/pay/feature-tour/feature-tour.slice.ts'
import {
  resetReceiveVerifyHint,
  selectHasSeenReceiveVerifyHint,
} from '#renderer/screens/pay/request/verify-hint.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { Section } from './blocks.tsx'

/** What the card's screens show once. */
export function SeenSections() {
  const dispatch = useAppDispatch()
  const marks = [
    {
      title: 'Login introduction',
      isSeen: useAppSelector(selectHasSeenPayCardLoginIntro),
      reset: resetPayCardLoginIntro,
    },
    {
      title: 'Feature tour',
      isSeen: useAppSelector(selectHasSeenPayCardFeatureTour),
      reset: resetPayCardFeatureTour,
    },
    {
      title: 'Hint to verify the address',
      isSeen: useAppSelector(selectHasSeenReceiveVerifyHint),
      reset: resetReceiveVerifyHint,
    },
    {
      title: 'Completed onboarding',
      isSeen: useAppSelector(selectCardSteps).hasCompletedOnboarding,
      reset: resetCardOnboardingCompleted,
    },
  ]
  return marks.map(({ title, isSeen, reset }) => (
    <Section key={title} title={title}>
      <span className="flex items-center gap-8">
        <Tag
          size="sm"
          appearance={isSeen ? 'success' : 'gray'}
          label={isSeen ? 'Seen' : 'Not seen'}
        />
        <ActionButton
          size="sm"
          appearance="gray"
          aria-label={`Reset: ${title}`}
          onClick={() => dispatch(reset())}
        >
          Reset
        </ActionButton>
      </span>
    </Section>
  ))
}
