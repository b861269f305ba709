import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Link } from '#design/norva/icons/icon-set.tsx'
import {
  DiagnosticCommentInput,
  type DiagnosticSaveError,
} from '../diagnostic-comment/diagnostic-comment-input.tsx'
import { submitDiagnosticComment } from '../diagnostic-comment/submit-diagnostic-comment.ts'
import { SolutionLayout } from './solution-layout.tsx'

type Props = {
  number?: number
  /** Takes the button to place it elsewhere, and nothing when the step is left. */
  onProvideSubmit?: ((button: ReactNode) => void) | undefined
  onSaved(): void
}

const root = 'connectTroubleshooting.steps.2.connectionIssue'

export function ConnectionIssueSolution({ number = 1, onProvideSubmit, onSaved }: Props) {
  const { t } = useTranslation()
  const comment = useRef('')
  const isInFlight = useRef(false)
  const [canContinue, setCanContinue] = useState(false)
  const [isSaving, setSaving] = useState(false)
  const [saveError, setSaveError] = useState<DiagnosticSaveError>(null)

  const submit = useEffectEvent(async () => {
    if (isInFlight.current || !canContinue) return
    isInFlight.current = true
    setSaving(true)
    setSaveError(null)
    try {
      await submitDiagnosticComment(comment.current)
      onSaved()
    } catch (error) {
      const isRejected = isErrorNamed(error, 'DiagnosticCommentRejectedError')
      if (!isRejected) appLogger.error('a diagnostic comment could not be saved', undefined, error)
      setSaveError(isRejected ? 'rejected' : 'failed')
    } finally {
      isInFlight.current = false
      setSaving(false)
    }
  })

  const label = t(`${root}.submit`)
  const provide = useEffectEvent((button: ReactNode) => onProvideSubmit?.(button))
  const [button, setButton] = useState<ReactNode>(null)
  useEffect(() => {
    const button = (
      <ActionButton disabled={!canContinue} loading={isSaving} onClick={() => void submit()}>
        {label}
      </ActionButton>
    )
    setButton(button)
    provide(button)
  }, [canContinue, isSaving, label])
  useEffect(() => () => provide(null), [])

  return (
    <SolutionLayout
      number={number}
      icon={Link}
      title={t(`${root}.title`)}
      steps={[0, 1, 2].map(index => t(`${root}.bullets.${index}`))}
    >
      <DiagnosticCommentInput
        showHeading={false}
        saveError={saveError}
        onCanContinueChange={setCanContinue}
        onVisibleCommentChange={text => {
          comment.current = text
          setSaveError(null)
        }}
      />
      {!onProvideSubmit && button}
    </SolutionLayout>
  )
}
