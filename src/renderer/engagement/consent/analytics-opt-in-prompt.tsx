import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Check, Close } from '#design/norva/icons/icon-set.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { ConsentDialogFrame } from './consent-dialog-frame.tsx'
import { ConsentPreferencesPanel } from './consent-preferences-panel.tsx'
import {
  type AnalyticsOptInEntryPoint,
  type ConsentChoices,
  recordConsent,
} from './consent-question.ts'
import { PolicyLink } from './policy-link.tsx'
import { usePromptEvents } from './use-prompt-events.ts'

const MAIN_PAGE = 'Analytics Opt In Prompt Main'
const PREFERENCES_PAGE = 'Analytics Opt In Prompt Preferences'

type Props = { entryPoint?: AnalyticsOptInEntryPoint; onDone(): void }

/** What is sent and what never is, before the user says yes or no. */
export function AnalyticsOptInPrompt({ entryPoint = 'portfolio', onDone }: Props) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const [isChoosing, setChoosing] = useState(false)
  const events = usePromptEvents(entryPoint)

  const shown = useEffectEvent(() => {
    void track(MAIN_PAGE, { page: MAIN_PAGE }, { mandatory: events.shouldWeTrack })
  })
  useEffect(() => shown(), [])

  function answer(button: string, choices: ConsentChoices, isAlwaysReported = false) {
    void dispatch(recordConsent(choices))
    events.clicked(button, isChoosing ? PREFERENCES_PAGE : MAIN_PAGE, isAlwaysReported)
    onDone()
  }

  if (isChoosing) {
    return (
      <ConsentDialogFrame data-testid="analytics-opt-in-prompt">
        <ConsentPreferencesPanel
          initially={{ analytics: false, personalized: false }}
          confirmLabel={t('analyticsOptInPrompt.common.share')}
          onToggle={(choice, isOn) => events.toggled(choice, isOn, PREFERENCES_PAGE)}
          onBack={() => setChoosing(false)}
          onConfirm={choices => answer('Share', choices)}
        />
      </ConsentDialogFrame>
    )
  }
  return (
    <ConsentDialogFrame data-testid="analytics-opt-in-prompt">
      <DialogBody className="gap-20 pt-32">
        <DialogTitle className="heading-4-semi-bold">
          {t('analyticsOptInPrompt.common.title')}
        </DialogTitle>
        <p className="body-1 text-muted">{t('analyticsOptInPrompt.screen.description')}</p>
        <Items texts="whatWeTrack" count={2} icon={Check} iconClass="text-success" />
        <Items texts="whatWeDoNotTrack" count={3} icon={Close} iconClass="text-error" />
        <p className="body-3 text-muted">
          {t('analyticsOptInPrompt.common.revokeInfo')}{' '}
          <PolicyLink
            policy={events.policy}
            onOpen={() => events.clicked('Learn more link', MAIN_PAGE)}
          >
            {t('analyticsOptInPrompt.common.learnMore')}
          </PolicyLink>
        </p>
      </DialogBody>
      <DialogFooter className="items-center">
        <Link
          appearance="accent"
          size="sm"
          underline={false}
          className="me-auto"
          onClick={() => {
            events.clicked('Manage Preferences', MAIN_PAGE)
            setChoosing(true)
          }}
        >
          {t('analyticsOptInPrompt.screen.managePreferences')}
        </Link>
        <ActionButton
          appearance="gray"
          onClick={() => answer('Refuse All', { analytics: false, personalized: false })}
        >
          {t('analyticsOptInPrompt.screen.refuse')}
        </ActionButton>
        <ActionButton
          data-testid="accept-analytics-button"
          onClick={() => answer('Accept All', { analytics: true, personalized: true }, true)}
        >
          {t('analyticsOptInPrompt.screen.accept')}
        </ActionButton>
      </DialogFooter>
    </ConsentDialogFrame>
  )
}

type ItemsProps = { texts: string; count: number; icon: Icon; iconClass: string }

function Items({ texts, count, icon: Mark, iconClass }: ItemsProps): ReactNode {
  const { t } = useTranslation()
  const own = `analyticsOptInPrompt.screen.${texts}`
  return (
    <section className="flex flex-col gap-8">
      <h3 className="body-2-semi-bold">{t(own)}</h3>
      <ul className="flex flex-col gap-8">
        {Array.from({ length: count }, (_, index) => (
          <li key={index.toString()} className="flex gap-8 body-2">
            <Mark size={20} className={iconClass} />
            {t(`${own}List.${index + 1}`)}
          </li>
        ))}
      </ul>
    </section>
  )
}
