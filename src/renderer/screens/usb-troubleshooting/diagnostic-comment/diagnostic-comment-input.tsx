import { useId, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'

export type DiagnosticSaveError = 'rejected' | 'failed' | null

type Props = {
  showHeading: boolean
  onCanContinueChange(canContinue: boolean): void
  onVisibleCommentChange(comment: string): void
  saveError: DiagnosticSaveError
}

export function DiagnosticCommentInput(props: Props) {
  const { showHeading, onCanContinueChange, onVisibleCommentChange, saveError } = props
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const id = useId()
  const label = t('diagnosticComment.label')

  function change(next: string) {
    const canContinue = next.trim() !== ''
    if (canContinue !== (text.trim() !== '')) onCanContinueChange(canContinue)
    setText(next)
    onVisibleCommentChange(next)
  }

  return (
    <div className="flex w-full flex-col gap-8">
      {showHeading && (
        <label htmlFor={id} className="body-2-semi-bold">
          {label}
        </label>
      )}
      <textarea
        id={id}
        rows={3}
        value={text}
        maxLength={2000}
        aria-label={label}
        aria-invalid={saveError !== null}
        aria-describedby={`${id}-note`}
        placeholder={t('diagnosticComment.placeholder')}
        className={cn(
          'w-full resize-none rounded-sm border border-transparent bg-muted p-16 body-1 outline-focus placeholder:text-muted focus:outline-2',
          saveError && 'border-error',
        )}
        onChange={event => change(event.target.value)}
      />
      <p
        id={`${id}-note`}
        role={saveError ? 'alert' : undefined}
        className={cn('body-3', saveError ? 'text-error' : 'text-muted')}
      >
        {t(`diagnosticComment.${saveError ?? 'note'}`)}
      </p>
    </div>
  )
}
