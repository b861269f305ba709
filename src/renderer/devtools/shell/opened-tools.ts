import { useState } from 'react'

const KEY = 'devtools'
const MOST_RECENT = 4

type OpenedTools = { activeToolId: string | null; recentToolIds: string[] }

/** The open tool and those before it. The next visit begins where this one ends. */
export function useOpenedTools() {
  const [opened, setOpened] = useState(readOpenedTools)

  function open(activeToolId: string | null) {
    if (activeToolId === opened.activeToolId) return
    const isFirst = activeToolId === opened.recentToolIds[0]
    const next = { activeToolId, recentToolIds: withRecent(opened.recentToolIds, activeToolId) }
    setOpened(next)
    if (!isFirst) writeOpenedTools(next)
  }
  return { ...opened, open }
}

function withRecent(recent: string[], id: string | null): string[] {
  if (!id) return recent
  return [id, ...recent.filter(other => other !== id)].slice(0, MOST_RECENT)
}

function readOpenedTools(): OpenedTools {
  const opened: OpenedTools = { activeToolId: null, recentToolIds: [] }
  try {
    const stored: Partial<Record<keyof OpenedTools, unknown>> = JSON.parse(
      localStorage.getItem(KEY) ?? '{}',
    )
    if (typeof stored.activeToolId === 'string') opened.activeToolId = stored.activeToolId || null
    if (Array.isArray(stored.recentToolIds))
      opened.recentToolIds = stored.recentToolIds.filter(id => typeof id === 'string')
  } catch {
    // a record that cannot be read is none
  }
  return opened
}

function writeOpenedTools(opened: OpenedTools): void {
  try {
    localStorage.setItem(KEY, JSON.stringify(opened))
  } catch {
    // the next visit begins at the home page
  }
}
