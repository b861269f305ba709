import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/controls/link.tsx'
import { Information, TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  analyticsConsentSelector,
  personalizedRecommendationsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { ConsentDialogFrame } from './consent-dialog-frame.tsx'
import { ConsentFooter } from './consent-footer.tsx'
import { ConsentPreferencesPanel } from './consent-preferences-panel.tsx'
import {
  allOff,
  allOn,
  type ConsentChoices,
  findConsentPhase,
  recordConsent,
} from './consent-question.ts'
import { PolicyLink } from './policy-link.tsx'

/** Asks again when an answer is old, or tells of a new privacy policy. */
export function AnalyticsConsentDialog({ onDone }: { onDone(): void }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  // What it opened with stays: its own answer would change the decision.
  const [phase] = useState(() => findConsentPhase(getState()) ?? 'privacy')
  const [isChoosing, setChoosing] = useState(false)
  const current: ConsentChoices = {
    AnalyticsData: useAppSelector(analyticsConsentSelector),
    PersonalizationData: useAppSelector(personalizedRecommendationsSelector),
  }

  function answer(button: string, choices?: ConsentChoices) {
    // Only who has said yes is counted.
    void dispatch(recordConsent(choices))
    report(button)
    onDone()
  }

  return (
    <ConsentDialogFrame data-testid="analytics-consent-dialog">
      <TrackPage
        mandatory
        refreshSource={false}
        category="AnalyticsConsentDialog"
        name="Analytics consent"
        type="modal"
        phase={isChoosing ? 'preferences' : phase}
      />
      {isChoosing ? (
        <ConsentPreferencesPanel
          initially={current}
          confirmLabel={t('analyticsConsentModal.preferences.ctaConfirm')}
          onBack={() => setChoosing(false)}
          onConfirm={choices => answer('Confirm', choices)}
        >
          <ConsentFooter />
        </ConsentPreferencesPanel>
      ) : phase === 'privacy' ? (
        <PrivacyNotice onRead={() => answer('Got it')} />
      ) : (
        <Question
          phase={phase}
          onAnswer={isYes => answer(isYes ? 'Accept' : 'Refuse', isYes ? allOn : allOff)}
          onChoose={() => {
            report('Set preferences')
            setChoosing(true)
          }}
        />
      )}
    </ConsentDialogFrame>
  )
}

const report = (button: string) =>
  void track('button_clicked', {
    button,
    page: 'Analytics consent dialog',
    flow: 'analytics_consent',
  })

type QuestionProps = {
  phase: 'consentFresh' | 'consentReconfirm'
  onAnswer(isYes: boolean): void
  onChoose(): void
}

const texts = {
  consentFresh: { name: 'fresh', yes: 'ctaAcceptAll', no: 'ctaRefuseAll' },
  consentReconfirm: { name: 'reconfirm', yes: 'ctaContinue', no: 'ctaStop' },
}

function Question({ phase, onAnswer, onChoose }: QuestionProps) {
  const { t } = useTranslation()
  const { name, yes, no } = texts[phase]
  const own = `analyticsConsentModal.${name}`
  return (
    <>
      <DialogBody className="items-center gap-16 pt-32 text-center">
        <Spot icon={TalisoLogo} size={72} />
        <DialogTitle className="heading-4-semi-bold">{t(`${own}.title`)}</DialogTitle>
        <p className="body-1 text-muted">
          {t(`${own}.description`)}{' '}
          <Link appearance="accent" underline={false} className="inline" onClick={onChoose}>
            {t('analyticsConsentModal.setPreferences')}
          </Link>
        </p>
      </DialogBody>
      <DialogFooter className="flex-col gap-12">
        <ActionButton isFull size="lg" onClick={() => onAnswer(true)}>
          {t(`${own}.${yes}`)}
        </ActionButton>
        <ActionButton isFull size="lg" appearance="gray" onClick={() => onAnswer(false)}>
          {t(`${own}.${no}`)}
        </ActionButton>
        <ConsentFooter />
      </DialogFooter>
    </>
  )
}

function PrivacyNotice({ onRead }: { onRead(): void }) {
  const { t } = useTranslation()
  const own = 'analyticsConsentModal.privacy'
  return (
    <>
      <DialogBody className="items-center gap-16 pt-32 text-center">
        <Spot icon={Information} size={72} appearance="muted" />
        <DialogTitle className="heading-4-semi-bold">{t(`${own}.title`)}</DialogTitle>
        <p className="body-1 text-muted">
          {t(`${own}.descriptionLead`)} <PolicyLink>{t(`${own}.descriptionLinkLabel`)}</PolicyLink>{' '}
          {t(`${own}.descriptionTrail`)}
        </p>
      </DialogBody>
      <DialogFooter>
        <ActionButton isFull size="lg" onClick={onRead}>
          {t(`${own}.ctaGotIt`)}
        </ActionButton>
      </DialogFooter>
    </>
  )
}
