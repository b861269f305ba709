import { useState } from 'react'
import { defaultFeatureFlags } from '#core/feature-flags/default-feature-flags.ts'
import type { FeatureFlagValue } from '#core/feature-flags/feature-flag.ts'
import { readFlagValues } from '#core/feature-flags/resolve-feature-flag.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { LineDifferences } from './line-differences.tsx'
import type { ListedFlag } from './list-flags.ts'

type Props = {
  flag: ListedFlag
  /** No value clears the override. */
  onOverride(value?: FeatureFlagValue): void
  onClose(): void
}

/** It stands above the list, maybe far from the flag that was clicked. */
const bringIntoView = (panel: HTMLElement | null) => panel?.scrollIntoView()

const write = (value: unknown) => JSON.stringify(value, null, 2)

export function FlagDetails({ flag: { id, resolved, isOverridden }, onOverride, onClose }: Props) {
  const start = write(resolved)
  const [{ followed, text }, setState] = useState({ followed: start, text: start })
  // A switch in the list, for example, has changed it.
  if (followed !== start) setState({ followed: start, text: start })
  const [isReview, setReview] = useState(false)
  const [baseline, setBaseline] = useState<'default' | 'resolved'>('default')
  const { isJson, value } = read(text)
  const accepted = isJson ? readFlagValues({ [id]: value })[id] : undefined
  const baselines = { default: defaultFeatureFlags[id], resolved }

  return (
    <section
      ref={bringIntoView}
      aria-label={id}
      className="flex scroll-mt-[160px] flex-col gap-12 rounded-md border border-muted p-16"
    >
      <div className="flex flex-wrap items-center gap-8">
        <h2 className="me-auto font-mono body-2-semi-bold">{id}</h2>
        <ActionButton size="sm" disabled={!accepted} onClick={() => onOverride(accepted)}>
          Set override
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="transparent"
          disabled={!isOverridden}
          onClick={() => onOverride()}
        >
          Clear override
        </ActionButton>
        <ActionButton size="sm" appearance="transparent" onClick={onClose}>
          Close
        </ActionButton>
      </div>
      <div className="flex gap-8">
        <Choice label="JSON Editor" isChosen={!isReview} onClick={() => setReview(false)} />
        <Choice label="Review Changes" isChosen={isReview} onClick={() => setReview(true)} />
      </div>
      {isReview ? (
        <>
          <LineDifferences text={text} baseline={write(baselines[baseline])} />
          <div className="flex items-center gap-8 body-3">
            Compare with:
            <Choice
              label="Defaults"
              isChosen={baseline === 'default'}
              onClick={() => setBaseline('default')}
            />
            <Choice
              label="Resolved"
              isChosen={baseline === 'resolved'}
              onClick={() => setBaseline('resolved')}
            />
          </div>
        </>
      ) : (
        <textarea
          aria-label={`${id} (JSON)`}
          aria-invalid={!isJson}
          spellCheck={false}
          value={text}
          onChange={event => setState({ followed: start, text: event.target.value })}
          className={`field-sizing-content min-h-[200px] rounded-sm border bg-muted p-12 font-mono body-3 outline-focus focus:outline-2 ${isJson ? 'border-transparent' : 'border-error'}`}
        />
      )}
      {isJson && !accepted && (
        <p className="body-3 text-error">
          A flag has “enabled” (true or false), and its “params” have the types of the default.
        </p>
      )}
    </section>
  )
}

function read(text: string): { isJson: boolean; value?: unknown } {
  try {
    return { isJson: true, value: JSON.parse(text) }
  } catch {
    return { isJson: false }
  }
}

type ChoiceProps = { label: string; isChosen: boolean; onClick(): void }

const Choice = ({ label, isChosen, onClick }: ChoiceProps) => (
  <ActionButton
    size="sm"
    aria-pressed={isChosen}
    appearance={isChosen ? 'base' : 'gray'}
    onClick={onClick}
  >
    {label}
  </ActionButton>
)
