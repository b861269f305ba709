import { type ReactNode, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'

type Props<Inputs extends unknown[], Value> = {
  buttonTitle: string
  /** Nothing while the operation cannot run. */
  inputs: Inputs | null
  action(...inputs: Inputs): Promise<Value> | Value
  value: NoInfer<Value> | null
  setValue(value: NoInfer<Value>): void
  valueDisplay?(value: NoInfer<Value>): string
  children?: ReactNode
}

/** One operation with its arguments, and how it went. */
export function PlaygroundActionRow<Inputs extends unknown[], Value>({
  buttonTitle,
  inputs,
  action,
  value,
  setValue,
  valueDisplay,
  children,
}: Props<Inputs, Value>) {
  const [failure, setFailure] = useState<{ error: Error; value: Value | null }>()
  const [isBusy, setBusy] = useState(false)
  // A value that has come since says that it works after all.
  const error = failure && (value === null || failure.value === value) ? failure.error : undefined

  async function run() {
    if (!inputs) return
    setBusy(true)
    try {
      await Promise.resolve() // what fails at once fails as everything else does
      setValue(await action(...inputs))
      setFailure(undefined)
    } catch (thrown) {
      setFailure({ error: toError(thrown), value })
    } finally {
      setBusy(false)
    }
  }
  return (
    <div className="flex flex-wrap items-center gap-12">
      {children}
      <ActionButton size="sm" appearance="gray" disabled={!inputs} loading={isBusy} onClick={run}>
        {buttonTitle}
      </ActionButton>
      {value !== null && valueDisplay && (
        <code className="max-w-full rounded-xs bg-muted px-8 py-4 body-3 wrap-anywhere text-base">
          {valueDisplay(value)}
        </code>
      )}
      {error && <span className="body-3 text-error">{explain(error)}</span>}
    </div>
  )
}

const explain = ({ message }: Error) =>
  message.includes('UNKNOWN_APDU (0x6d02)')
    ? 'Make sure the Taliso Sync app is open on your device.'
    : message
