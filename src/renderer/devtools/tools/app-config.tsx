import { useState } from 'react'
import { reloadApp } from '#core/config/app-config.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import { ConfigRowSection } from '#renderer/devtools/app-config/config-row-section.tsx'
import { listConfigRows } from '#renderer/devtools/app-config/config-rows.ts'
import type { RegisterDraft } from '#renderer/devtools/app-config/dev-value-editor.tsx'
import { useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'

export const tool: Tool = {
  label: 'App configuration',
  category: 'Configuration',
  desc: 'Which services the wallet asks, from the next start on.',
  Panel: AppConfig,
}

function AppConfig() {
  const { dispatch, getState } = useAppStore()
  const rows = listConfigRows(useAppSelector(({ appConfig }) => appConfig))
  const [drafts] = useState(() => new Set<() => void>())
  const [registerDraft] = useState(
    (): RegisterDraft => commit => {
      drafts.add(commit)
      return () => drafts.delete(commit)
    },
  )

  /** What was typed counts too. A refused value is shown first. */
  function apply() {
    for (const commit of [...drafts]) commit()
    const isRefused = listConfigRows(getState().appConfig).some(
      ({ isOnDev, values }) => isOnDev && values.some(({ rejectedDevValue }) => rejectedDevValue),
    )
    if (!isRefused) dispatch(reloadApp())
  }

  return (
    <div className="flex flex-col gap-12">
      <ActionButton
        size="sm"
        appearance="accent"
        className="self-start"
        disabled={!rows.some(({ isPending, isOnDev }) => isPending || isOnDev)}
        onClick={apply}
      >
        Apply and reload
      </ActionButton>
      {rows.map(row => (
        <ConfigRowSection key={row.id} row={row} registerDraft={registerDraft} />
      ))}
    </div>
  )
}
