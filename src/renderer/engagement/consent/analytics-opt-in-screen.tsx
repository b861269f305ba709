import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ArrowLeft, TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { ConsentDialogFrame } from './consent-dialog-frame.tsx'
import { ConsentFooter } from './consent-footer.tsx'
import { ConsentPreferencesPanel } from './consent-preferences-panel.tsx'
import { type ConsentChoices, recordConsent } from './consent-question.ts'
import { usePromptEvents } from './use-prompt-events.ts'

const MAIN_PAGE = 'Analytics Opt In Screen Main'
const PREFERENCES_PAGE = 'Analytics Opt In Screen Preferences'

/** The question at the end of the onboarding, which then takes the whole window. */
export function AnalyticsOptInScreen({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [isChoosing, setChoosing] = useState(false)
  const { clicked, toggled } = usePromptEvents('onboarding')

  function answer(choices: ConsentChoices) {
    void dispatch(recordConsent(choices))
    onDone()
  }
  /** Without an answer: the next start asks again. */
  function goBack() {
    clicked('Previous', MAIN_PAGE)
    onDone()
  }

  return (
    <>
      <Dialog open>
        <DialogContent
          aria-describedby={undefined}
          data-testid="analytics-opt-in-screen"
          className="dark h-dvh max-h-none w-screen max-w-none items-center justify-center gap-24 rounded-none bg-black px-24 text-center"
          onPointerDownOutside={event => event.preventDefault()}
          onEscapeKeyDown={event => event.preventDefault()}
        >
          <IconButton
            appearance="no-background"
            icon={ArrowLeft}
            aria-label={t('common.back')}
            className="absolute start-24 top-24"
            onClick={goBack}
          />
          <TalisoLogo size={56} />
          <DialogTitle className="heading-2-semi-bold">
            {t('analyticsOptInPrompt.common.title')}
          </DialogTitle>
          <p className="max-w-480 body-1 text-muted">
            {t('analyticsOptInPrompt.screen.description')}
          </p>
          <div className="flex w-400 max-w-full flex-col gap-12">
            <ActionButton
              isFull
              size="lg"
              onClick={() => {
                clicked('Accept all', MAIN_PAGE, true)
                answer({ analytics: true, personalized: true })
              }}
            >
              {t('analyticsOptInPrompt.screen.accept')}
            </ActionButton>
            <ActionButton
              isFull
              size="lg"
              appearance="gray"
              onClick={() => {
                clicked('Refuse all', MAIN_PAGE)
                answer({ analytics: false, personalized: false })
              }}
            >
              {t('analyticsOptInPrompt.screen.refuse')}
            </ActionButton>
            <ActionButton
              isFull
              size="lg"
              appearance="no-background"
              onClick={() => {
                clicked('Set preferences', MAIN_PAGE)
                setChoosing(true)
              }}
            >
              {t('analyticsOptInPrompt.screen.managePreferences')}
            </ActionButton>
          </div>
          <ConsentFooter policy="trackingPolicy" />
        </DialogContent>
      </Dialog>
      {isChoosing && (
        <ConsentDialogFrame data-testid="analytics-opt-in-screen-preferences">
          <ConsentPreferencesPanel
            initially={{ analytics: false, personalized: false }}
            confirmLabel={t('analyticsConsentModal.preferences.ctaConfirm')}
            onToggle={(choice, isOn) => toggled(choice, isOn, PREFERENCES_PAGE)}
            onBack={() => {
              clicked('Close', PREFERENCES_PAGE)
              setChoosing(false)
            }}
            onConfirm={choices => {
              clicked('Confirm', PREFERENCES_PAGE)
              answer(choices)
            }}
          />
        </ConsentDialogFrame>
      )}
    </>
  )
}
