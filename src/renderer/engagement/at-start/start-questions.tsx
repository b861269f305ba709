import type { UnknownAction } from '@reduxjs/toolkit'
import type { ReactNode } from 'react'
import { selectFeatureFlag } from '#core/feature-flags/feature-flags.ts'
import { isSystemLanguageAnswered } from '#renderer/engagement/at-start/system-language-answer.ts'
import { isOlderTermsVersionAccepted } from '#renderer/engagement/at-start/terms-version.ts'
import { isAwarenessCardReady } from '#renderer/engagement/awareness/awareness-content.ts'
import {
  findConsentPhase,
  isOptInPromptDue,
} from '#renderer/engagement/consent/consent-question.ts'
import { findReleaseTour } from '#renderer/engagement/tours/release-tours.ts'
import { getUpsellModalDecision } from '#renderer/engagement/upsell/upsell-state.ts'
import { awarenessModalCardSelector } from '#renderer/shell/content-cards/awareness-modal.slice.ts'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import { areCardsAwaited } from '#renderer/shell/content-cards/service/start-engagement.ts'
import { languagesWithTexts } from '#renderer/shell/i18n/translations.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppThunk, RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  hasCompletedOnboardingSelector,
  languageSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { startQuestionSelector } from './start-question.slice.ts'

type StartQuestion = {
  /** While that is still unknown, nothing that stands below is asked. */
  isDue(state: RendererState): boolean | 'unknown'
} & (
  | { open(state: RendererState): UnknownAction | AppThunk }
  | { Question(props: { onDone(): void }): ReactNode }
)

/** All that the wallet may come up with by itself. The first that is due wins; one at each start. */
export const startQuestions: Record<string, StartQuestion> = {
  terms: {
    isDue: isOlderTermsVersionAccepted,
    open: () => openModal('MODAL_UPDATED_TERMS'),
  },
  consentAfterOnboarding: {
    isDue: state =>
      hasCompletedOnboardingSelector(state) &&
      !startQuestionSelector(state).wasOnboarded &&
      isOptInPromptDue(state, 'onboarding'),
    Question: lazyPart(async () => ({
      default: (await import('#renderer/engagement/consent/onboarding-opt-in.tsx')).OnboardingOptIn,
    })),
  },
  consentPrompt: {
    isDue: state => isOptInPromptDue(state, 'portfolio'),
    Question: lazyPart(async () => ({
      default: (await import('#renderer/engagement/consent/analytics-opt-in-prompt.tsx'))
        .AnalyticsOptInPrompt,
    })),
  },
  consentDialog: {
    isDue: state => findConsentPhase(state) !== undefined,
    Question: lazyPart(async () => ({
      default: (await import('#renderer/engagement/consent/analytics-consent-dialog.tsx'))
        .AnalyticsConsentDialog,
    })),
  },
  language: {
    isDue: state => {
      const { language } = state.application.osLanguage
      return (
        language !== languageSelector(state) &&
        languagesWithTexts.includes(language) &&
        !isSystemLanguageAnswered(language)
      )
    },
    open: ({ application }) =>
      openModal('MODAL_SYSTEM_LANGUAGE', { osLanguage: application.osLanguage.language }),
  },
  releaseTour: {
    isDue: state => hasCompletedOnboardingSelector(state) && findReleaseTour(state) !== undefined,
    Question: lazyPart(async () => ({
      default: (await import('#renderer/engagement/tours/release-tour.tsx')).ReleaseTourDialog,
    })),
  },
  awarenessCard: {
    isDue: state => {
      const isOn = selectFeatureFlag(state, 'zvwGenericAwarenessModal').enabled === true
      if (!isOn || !hasCompletedOnboardingSelector(state)) return false
      return areCardsAwaited(state)
        ? 'unknown'
        : isAwarenessCardReady(awarenessModalCardSelector(state))
    },
    open: () => openGenericAwarenessModal({}),
  },
  upsell: {
    isDue: state =>
      hasCompletedOnboardingSelector(state) && getUpsellModalDecision(state).shouldShow,
    Question: lazyPart(async () => ({
      default: (await import('#renderer/engagement/upsell/upsell-modal.tsx')).UpsellAppStartModal,
    })),
  },
}

export function findDueQuestion(state: RendererState): string | undefined {
  for (const [id, { isDue }] of Object.entries(startQuestions)) {
    const answer = isDue(state)
    if (answer !== false) return answer === true ? id : undefined
  }
  return undefined
}
