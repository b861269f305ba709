import { useState } from 'react'
import { readLocal, writeLocal } from '#renderer/devtools/storage/local-values.ts'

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
    if (!isFirst) writeLocal(KEY, next)
  }
  return { ...opened, open }
}

function withRecent(recent: string[], id: string | null): string[] {
  if (!id) return recent
  return [id, ...recent.filter(other => other !== id)].slice(0, MOST_RECENT)
}

function readOpenedTools(): OpenedTools {
  const { activeToolId, recentToolIds } = Object(readLocal(KEY))
  return {
    activeToolId: typeof activeToolId === 'string' && activeToolId ? activeToolId : null,
    recentToolIds: Array.isArray(recentToolIds)
      ? recentToolIds.filter(id => typeof id === 'string')
      : [],
  }
}
