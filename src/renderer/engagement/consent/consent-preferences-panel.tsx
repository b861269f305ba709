import { type ReactNode, useId, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Switch } from '#design/norva/controls/switch.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { AnalyticsConsentCategory, ConsentChoices } from './consent-question.ts'

type Props = {
  initially: ConsentChoices
  confirmLabel: string
  /** A switch was changed; what it says counts only once confirmed. */
  onToggle?(choice: AnalyticsConsentCategory, isOn: boolean): void
  onBack(): void
  onConfirm(choices: ConsentChoices): void
  /** Where to read more. */
  children: ReactNode
}

/** Each choice by itself. Stands inside a dialog's content. */
export function ConsentPreferencesPanel(props: Props) {
  const { t } = useTranslation()
  const [choices, setChoices] = useState(props.initially)
  const change = (choice: AnalyticsConsentCategory) => (isOn: boolean) => {
    setChoices({ ...choices, [choice]: isOn })
    props.onToggle?.(choice, isOn)
  }
  return (
    <>
      <DialogHeader title={t('analyticsConsentModal.setPreferences')} onBack={props.onBack} />
      <DialogBody>
        <div className="flex flex-col gap-24">
          <ChoiceRow
            texts="analyticsConsentModal.preferences.appPerformance"
            isOn={choices.AnalyticsData}
            onChange={change('AnalyticsData')}
          />
          <ChoiceRow
            texts="analyticsConsentModal.preferences.personalizedExperience"
            isOn={choices.PersonalizationData}
            onChange={change('PersonalizationData')}
          />
        </div>
      </DialogBody>
      <DialogFooter className="flex-col gap-16">
        <ActionButton isFull size="lg" onClick={() => props.onConfirm(choices)}>
          {props.confirmLabel}
        </ActionButton>
        {props.children}
      </DialogFooter>
    </>
  )
}

type RowProps = { texts: string; isOn: boolean; onChange(isOn: boolean): void }

function ChoiceRow({ texts, isOn, onChange }: RowProps) {
  const { t } = useTranslation()
  const descriptionId = useId()
  const title = t(`${texts}.title`)
  return (
    <div className="flex flex-col gap-8">
      <div className="flex items-center justify-between gap-12 rounded-md bg-surface p-16">
        <span className="body-1-semi-bold">{title}</span>
        <Switch
          aria-label={title}
          aria-describedby={descriptionId}
          selected={isOn}
          onChange={onChange}
        />
      </div>
      <p id={descriptionId} className="px-16 body-2 text-muted">
        {t(`${texts}.description`)}
      </p>
    </div>
  )
}
