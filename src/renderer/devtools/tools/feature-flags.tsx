import { useState } from 'react'
import type { FeatureFlagValue, FeatureId } from '#core/feature-flags/feature-flag.ts'
import { setAllOverrides, setOverride } from '#core/feature-flags/feature-flags.ts'
import { Switch } from '#design/norva/controls/switch.tsx'
import { JsonFileField } from '#renderer/dev/json-file-field.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import { useSaveJson } from '#renderer/dev/use-save-json.ts'
import { FlagDetails } from '#renderer/devtools/feature-flags/flag-details.tsx'
import { FlagToolbar } from '#renderer/devtools/feature-flags/flag-toolbar.tsx'
import {
  type Filter,
  findFlags,
  listFlags,
  type Sort,
} from '#renderer/devtools/feature-flags/list-flags.ts'
import { readOverridesFile } from '#renderer/devtools/feature-flags/read-overrides-file.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

export const tool: Tool = {
  label: 'Feature flags',
  category: 'Configuration',
  desc: 'Every flag as it is resolved, and your own values, which last until the page is loaded anew.',
  Panel: FeatureFlagsTool,
}

function FeatureFlagsTool() {
  const dispatch = useAppDispatch()
  const state = useAppSelector(({ featureFlags }) => featureFlags)
  const [search, setSearch] = useState('')
  const [filter, setFilter] = useState<Filter>('all')
  const [sort, setSort] = useState<Sort>({ by: 'name', direction: 'asc' })
  const [selectedId, setSelectedId] = useState<FeatureId>()
  const [isImporting, setImporting] = useState(false)
  const [notes, setNotes] = useState<string[]>([])
  const saveJson = useSaveJson()

  const flags = listFlags(state)
  const found = findFlags(flags, search, filter, sort)
  const selected = flags.find(({ id }) => id === selectedId)
  const overriddenCount = flags.filter(({ isOverridden }) => isOverridden).length
  const override = (key: FeatureId, value?: FeatureFlagValue) =>
    dispatch(setOverride({ key, value }))

  function importOverrides(file: unknown) {
    const { overrides, warnings } = readOverridesFile(file)
    dispatch(setAllOverrides({ ...state.overrides, ...overrides }))
    setNotes([`${Object.keys(overrides).length} flags were imported`, ...warnings])
    setImporting(false)
  }

  return (
    <div className="flex flex-col gap-12">
      <div className="sticky top-0 z-10 flex flex-col gap-8 border-b border-muted bg-canvas pb-8">
        <FlagToolbar
          flags={flags}
          search={search}
          onSearch={setSearch}
          sort={sort}
          onSort={setSort}
          filter={filter}
          onFilter={setFilter}
          actions={{
            'Export flags': () => void saveJson('feature-flags.json', state.overrides),
            'Import flags': () => setImporting(true),
            'Reset all overrides': () => dispatch(setAllOverrides({})),
          }}
        />
        <p className="body-3 text-muted">
          <b className="text-base">{found.length}</b> of {flags.length}
          {overriddenCount > 0 && (
            <span className="text-active"> · {overriddenCount} overridden</span>
          )}
        </p>
      </div>
      {isImporting && (
        <JsonFileField onRead={importOverrides} onError={({ message }) => setNotes([message])} />
      )}
      <output className="flex flex-col body-3 text-muted">
        {notes.map(note => (
          <span key={note}>{note}</span>
        ))}
      </output>
      {selected && (
        <FlagDetails
          key={selected.id}
          flag={selected}
          onOverride={value => override(selected.id, value)}
          onClose={() => setSelectedId(undefined)}
        />
      )}
      {found.map(({ id, resolved, isOverridden }) => (
        <div
          key={id}
          className={`flex items-center gap-8 border-b border-muted-subtle px-8 py-4 ${isOverridden ? 'bg-active-subtle' : ''}`}
        >
          <button
            type="button"
            className="flex min-w-0 grow cursor-pointer items-center gap-8 text-start font-mono body-3 outline-focus focus-visible:outline-2"
            onClick={() => setSelectedId(id)}
          >
            <span
              className={`size-8 shrink-0 rounded-full max-lg:hidden ${resolved.enabled ? 'bg-success-strong' : 'bg-muted-strong'}`}
            />
            <span className="truncate">{id}</span>
          </button>
          <Switch
            size="sm"
            aria-label={`${id}: enabled`}
            selected={resolved.enabled}
            onChange={enabled => override(id, { ...resolved, enabled })}
          />
        </div>
      ))}
    </div>
  )
}
