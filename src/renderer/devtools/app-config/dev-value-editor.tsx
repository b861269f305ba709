import { useEffect, useEffectEvent, useState } from 'react'
import { removeDevValue, setDevValue } from '#core/config/app-config.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { Undo } from '#design/norva/icons/icon-set.tsx'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { ConfigValue } from './config-rows.ts'

/** Takes a way to keep what was typed, and gives one to forget it. */
export type RegisterDraft = (commit: () => void) => () => void

type Props = { value: ConfigValue; registerDraft: RegisterDraft }

export function DevValueEditor({ value, registerDraft }: Props) {
  const { name, nextValue, baseValue, hasDevValue, rejectedDevValue } = value
  const dispatch = useAppDispatch()
  const start = String(rejectedDevValue?.value ?? nextValue)
  const [{ followed, draft }, setState] = useState({ followed: start, draft: start })
  if (followed !== start) setState({ followed: start, draft: start })

  const isOpen = draft !== start || rejectedDevValue !== undefined
  function commit() {
    setState({ followed: start, draft: start })
    if (draft === '' || draft === baseValue) {
      if (hasDevValue || rejectedDevValue) dispatch(removeDevValue(name))
    } else if (draft !== nextValue || rejectedDevValue) {
      dispatch(setDevValue({ name, value: draft }))
    }
  }
  const commitLater = useEffectEvent(commit)
  useEffect(() => {
    if (isOpen) return registerDraft(() => commitLater())
  }, [isOpen, registerDraft])

  return (
    <div className="flex grow items-start gap-8">
      <TextInput
        hideClearButton
        aria-label={name}
        value={draft}
        onChange={event => setState({ followed: start, draft: event.target.value })}
        onBlur={commit}
        onKeyDown={event => event.key === 'Enter' && commit()}
        {...(rejectedDevValue && { status: 'error', helperText: rejectedDevValue.message })}
      />
      {hasDevValue && (
        <IconButton
          icon={Undo}
          size="xs"
          appearance="gray"
          aria-label="Reset"
          onClick={() => dispatch(removeDevValue(name))}
        />
      )}
    </div>
  )
}
