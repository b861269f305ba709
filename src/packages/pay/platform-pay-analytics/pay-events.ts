import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'

// What is reported of the payment card. Each name of an event stands here once.

type Reporter = (properties?: AnalyticsProperties) => Promise<void>

const reporter =
  (event: string): Reporter =>
  properties =>
    track(event, properties)

export const trackButtonClicked = (properties: { button: string; page: string }) =>
  track('button_clicked', properties)
export const trackSuccessfulCardLogin = reporter('successful_card_login')
export const trackCardClaimed = () => track('Card claimed')
export const trackCardAddedToOsWallet = () => track('Card added to Apple/google pay')
export const trackCardOnboardingCompleted = () => track('card_onboarding_completed')
export const trackFirstCardTransaction = reporter('first_card_transaction')
export const trackDebitOrderChanged = reporter('debit_order_changed')
export const trackFirstCardTxSync = reporter('first_card_tx_sync')
export const trackExperimentationStarted = reporter('experimentation_started')
export const trackTransactionClicked = reporter('transaction_clicked')

export const trackCardOnboardingInProgress = ({ stepsCompleted }: { stepsCompleted: number }) =>
  track('card_onboarding_inprogress', { steps_completed: stepsCompleted })

export const trackCardOnboardingWidgetToggled = ({
  opened,
  ...properties
}: AnalyticsProperties & { opened: boolean }) =>
  track('button_clicked', {
    button: `card onboarding widget ${opened ? 'opened' : 'closed'}`,
    ...properties,
  })
