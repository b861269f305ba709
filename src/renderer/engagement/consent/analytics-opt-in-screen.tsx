import { useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { ArrowLeft, TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { ConsentDialogFrame } from './consent-dialog-frame.tsx'
import { ConsentFooter } from './consent-footer.tsx'
import { ConsentPreferencesPanel } from './consent-preferences-panel.tsx'
import { allOff, allOn } from './consent-question.ts'
import { useAnalyticsOptInPrompt } from './use-analytics-opt-in-prompt.ts'

const MAIN_PAGE = 'Analytics Opt In Screen Main'
const PREFERENCES_PAGE = 'Analytics Opt In Screen Preferences'

/** The question at the end of the onboarding, which then takes the whole window. */
export function AnalyticsOptInScreen({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const [isChoosing, setChoosing] = useState(false)
  const prompt = useAnalyticsOptInPrompt({ entryPoint: 'onboarding', onDone })

  /** Without an answer: the next start asks again. */
  function goBack() {
    prompt.clicked('Previous', MAIN_PAGE)
    onDone()
  }
  function closePreferences() {
    prompt.clicked('Close', PREFERENCES_PAGE)
    setChoosing(false)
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
              onClick={() => prompt.onSubmit(allOn, 'Accept all', MAIN_PAGE)}
            >
              {t('analyticsOptInPrompt.screen.accept')}
            </ActionButton>
            <ActionButton
              isFull
              size="lg"
              appearance="gray"
              onClick={() => prompt.onSubmit(allOff, 'Refuse all', MAIN_PAGE)}
            >
              {t('analyticsOptInPrompt.screen.refuse')}
            </ActionButton>
            <ActionButton
              isFull
              size="lg"
              appearance="no-background"
              onClick={() => {
                prompt.clicked('Set preferences', MAIN_PAGE)
                setChoosing(true)
              }}
            >
              {t('analyticsOptInPrompt.screen.managePreferences')}
            </ActionButton>
          </div>
          <ConsentFooter policy="trackingPolicy" onOpen={() => prompt.policyOpened(MAIN_PAGE)} />
        </DialogContent>
      </Dialog>
      {isChoosing && (
        <ConsentDialogFrame
          data-testid="analytics-opt-in-screen-preferences"
          onEscape={closePreferences}
        >
          <Track
            onMount
            mandatory={prompt.shouldWeTrack}
            event={PREFERENCES_PAGE}
            page={PREFERENCES_PAGE}
          />
          <ConsentPreferencesPanel
            initially={allOff}
            confirmLabel={t('analyticsConsentModal.preferences.ctaConfirm')}
            onToggle={(choice, isOn) => prompt.toggled(choice, isOn, PREFERENCES_PAGE)}
            onBack={closePreferences}
            onConfirm={choices => prompt.onSubmit(choices, 'Confirm', PREFERENCES_PAGE)}
          >
            <ConsentFooter onOpen={() => prompt.policyOpened(PREFERENCES_PAGE)} />
          </ConsentPreferencesPanel>
        </ConsentDialogFrame>
      )}
    </>
  )
}
