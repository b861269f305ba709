import { type ReactNode, useState } from 'react'
import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { Check, Close } from '#design/norva/icons/icon-set.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { ConsentDialogFrame } from './consent-dialog-frame.tsx'
import { ConsentPreferencesPanel } from './consent-preferences-panel.tsx'
import { type AnalyticsOptInEntryPoint, allOff, allOn } from './consent-question.ts'
import { PolicyLink } from './policy-link.tsx'
import { useAnalyticsOptInPrompt } from './use-analytics-opt-in-prompt.ts'

const MAIN_PAGE = 'Analytics Opt In Prompt Main'
const PREFERENCES_PAGE = 'Analytics Opt In Prompt Preferences'

type Props = { entryPoint?: AnalyticsOptInEntryPoint; onDone(): void }

/** What is sent and what never is, before the user says yes or no. */
export function AnalyticsOptInPrompt({ entryPoint = 'portfolio', onDone }: Props) {
  const { t } = useTranslation()
  const [isChoosing, setChoosing] = useState(false)
  const prompt = useAnalyticsOptInPrompt({ entryPoint, onDone })
  const page = isChoosing ? PREFERENCES_PAGE : MAIN_PAGE
  const revokeNote = (
    <p className="body-3 text-muted">
      {t('analyticsOptInPrompt.common.revokeInfo')}{' '}
      <PolicyLink policy={prompt.policy} onOpen={() => prompt.policyOpened(page)}>
        {t('analyticsOptInPrompt.common.learnMore')}
      </PolicyLink>
    </p>
  )

  if (isChoosing) {
    return (
      <ConsentDialogFrame data-testid="analytics-opt-in-prompt">
        <ConsentPreferencesPanel
          initially={allOff}
          confirmLabel={t('analyticsOptInPrompt.common.share')}
          onToggle={(choice, isOn) => prompt.toggled(choice, isOn, page)}
          onBack={() => setChoosing(false)}
          onConfirm={choices => prompt.onSubmit(choices, 'Share', page)}
        >
          {revokeNote}
        </ConsentPreferencesPanel>
      </ConsentDialogFrame>
    )
  }
  return (
    <ConsentDialogFrame data-testid="analytics-opt-in-prompt">
      <Track onMount mandatory={prompt.shouldWeTrack} event={MAIN_PAGE} page={MAIN_PAGE} />
      <DialogBody className="gap-20 pt-32">
        <DialogTitle className="heading-4-semi-bold">
          {t('analyticsOptInPrompt.common.title')}
        </DialogTitle>
        <p className="body-1 text-muted">{t('analyticsOptInPrompt.screen.description')}</p>
        <Items texts="whatWeTrack" count={2} icon={Check} iconClass="text-success" />
        <Items texts="whatWeDoNotTrack" count={3} icon={Close} iconClass="text-error" />
        {revokeNote}
      </DialogBody>
      <DialogFooter className="items-center">
        <Link
          appearance="accent"
          size="sm"
          underline={false}
          className="me-auto"
          onClick={() => {
            prompt.clicked('Manage Preferences', page)
            setChoosing(true)
          }}
        >
          {t('analyticsOptInPrompt.screen.managePreferences')}
        </Link>
        <ActionButton appearance="gray" onClick={() => prompt.onSubmit(allOff, 'Refuse All', page)}>
          {t('analyticsOptInPrompt.screen.refuse')}
        </ActionButton>
        <ActionButton
          data-testid="accept-analytics-button"
          onClick={() => prompt.onSubmit(allOn, 'Accept All', page)}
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
