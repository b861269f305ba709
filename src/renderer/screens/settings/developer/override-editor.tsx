import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Alert } from '#design/older/alerts/alert.tsx'

type OverrideEditorProps = {
  /** Of the value; its accessible name. */
  name: string
  value: unknown
  isOverridden: boolean
  /** Throws what the developer must know. Nothing takes the override away. */
  write(value: unknown): void
  /** What was written stays in the field. */
  keepsText?: boolean
  /** Stands in the field, for the text as it is now. */
  renderSwitch?(shown: unknown, clear: () => void): ReactNode
}

/** Edits a value as JSON. */
export function OverrideEditor(props: OverrideEditorProps) {
  const { name, value, isOverridden, write, keepsText = false, renderSwitch } = props
  const { t } = useTranslation()
  const [edited, setEdited] = useState<string>()
  const [error, setError] = useState<Error>()
  const text = edited ?? JSON.stringify(value) ?? ''

  function clear() {
    setError(undefined)
    setEdited(undefined)
  }

  function override() {
    setError(undefined)
    try {
      write(JSON.parse(text))
      if (!keepsText) setEdited(undefined)
    } catch (error) {
      setError(toError(error))
    }
  }

  return (
    <div className="flex flex-col gap-12 py-12">
      {error && <Alert type="warning">{error.message}</Alert>}
      <TextInput
        aria-label={name}
        hideClearButton
        value={text}
        onChange={({ target }) => {
          setEdited(target.value)
          setError(undefined)
        }}
        suffix={renderSwitch?.(parse(text), clear)}
      />
      <div className="flex justify-end gap-8">
        <ActionButton
          size="sm"
          appearance="transparent"
          disabled={!isOverridden && edited === undefined}
          onClick={() => {
            clear()
            write(undefined)
          }}
        >
          {t('settings.developer.featureFlagsRestore')}
        </ActionButton>
        <ActionButton size="sm" disabled={edited === undefined} onClick={override}>
          {t('settings.developer.featureFlagsOverride')}
        </ActionButton>
      </div>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it */}
      <pre tabIndex={0} className="overflow-x-auto rounded-sm bg-muted p-12 body-4 text-base">
        {JSON.stringify(value, null, 2)}
      </pre>
    </div>
  )
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined // it is still being typed
  }
}
