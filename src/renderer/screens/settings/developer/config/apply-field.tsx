import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'

type ApplyFieldProps = {
  label: string
  value: string
  onChange(value: string): void
  onApply(): void
  canApply: boolean
  /** In place of "Apply". */
  applyText?: string
  /** Takes the value back, while there is one. */
  onReset?: (() => void) | undefined
  isTesting?: boolean
  placeholder?: string
  testId?: string
  buttonTestId?: string
}

/** A text that takes effect with its button. */
export function ApplyField(props: ApplyFieldProps) {
  const { label, value, onChange, onApply, canApply, isTesting, placeholder } = props
  const { t } = useTranslation()
  return (
    <form
      className="flex w-full max-w-[500px] items-center gap-8 pt-12"
      onSubmit={event => {
        event.preventDefault()
        if (canApply && !isTesting) onApply()
      }}
    >
      <TextInput
        aria-label={label}
        hideClearButton
        data-testid={props.testId}
        placeholder={placeholder ?? ''}
        value={value}
        onChange={({ target }) => onChange(target.value)}
      />
      <ActionButton
        type="submit"
        size="sm"
        appearance="accent"
        data-testid={props.buttonTestId}
        disabled={!canApply && !isTesting}
        loading={isTesting ?? false}
      >
        {props.applyText ?? t('common.apply')}
      </ActionButton>
      {props.onReset && (
        <ActionButton
          size="sm"
          appearance="transparent"
          data-testid={props.testId && `${props.testId}-reset`}
          onClick={props.onReset}
        >
          {t('common.reset')}
        </ActionButton>
      )}
    </form>
  )
}
