import { useState } from 'react'
import { tokenRecordFields } from '#core/crypto-assets/token-record.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { ChoiceField } from '../entries/choice-field.tsx'
import { families, pageSizes, useCryptoAssetsListState } from './use-crypto-assets-list-state.ts'

/** The tokens of one family, with all that the service tells of them. */
export function TokenListDrawer({ initialFamily }: { initialFamily: string }) {
  const { options, change, tokens, toggleField, reset } = useCryptoAssetsListState(initialFamily)
  const list = tokens.data?.tokens ?? []
  // Rows that are drawn anew are closed.
  const [round, setRound] = useState(0)
  return (
    <div className="flex flex-col gap-16 overflow-y-auto px-24 pb-24 text-base select-text">
      <details open className="flex flex-col gap-12 body-3">
        <summary className="cursor-pointer body-2-semi-bold">Options</summary>
        <div className="flex flex-col gap-12 pt-12">
          <ChoiceField
            label="Family"
            choices={families}
            value={options.family}
            onChange={family => change({ family })}
          />
          <ChoiceField
            label="Tokens per page"
            choices={pageSizes}
            value={options.pageSize}
            onChange={pageSize => change({ pageSize })}
          />
          <TextInput
            label="Limit"
            value={options.limit}
            onChange={event => change({ limit: event.target.value })}
          />
          <TextInput
            label="Reference"
            value={options.ref}
            onChange={event => change({ ref: event.target.value })}
          />
          <fieldset className="flex flex-wrap gap-12">
            <legend className="pb-8">Fields</legend>
            {tokenRecordFields.map(field => (
              <label key={field} className="flex items-center gap-4">
                <input
                  type="checkbox"
                  checked={options.fields.includes(field)}
                  onChange={() => toggleField(field)}
                />
                {field}
              </label>
            ))}
          </fieldset>
          <div className="flex flex-wrap gap-8">
            {Object.entries({
              'All fields': () => change({ fields: tokenRecordFields }),
              'No fields': () => change({ fields: [] }),
              Reset: reset,
              Refresh: (): void => void tokens.refetch(),
            }).map(([label, act]) => (
              <ActionButton key={label} size="sm" appearance="gray" onClick={act}>
                {label}
              </ActionButton>
            ))}
          </div>
        </div>
      </details>
      {tokens.isLoading && <LoadingSpinner size={20} />}
      {tokens.isError && <RawValue title="Error" value={tokens.error} />}
      <div className="flex items-center justify-between body-3 text-muted">
        {list.length} tokens
        <ActionButton size="sm" appearance="transparent" onClick={() => setRound(round + 1)}>
          Collapse all
        </ActionButton>
      </div>
      {list.map(token => (
        <details key={`${round} ${token.id}`} className="body-3">
          <summary className="cursor-pointer wrap-anywhere">
            {token.name} ({token.ticker})
          </summary>
          <RawValue title={token.id} value={token} />
        </details>
      ))}
      {tokens.loadNext && (
        <ActionButton size="sm" appearance="gray" onClick={() => void tokens.loadNext?.()}>
          Load more
        </ActionButton>
      )}
    </div>
  )
}
