import { useEffect, useState } from 'react'
import { appLogger } from '#core/log/app-logger.ts'
import { coinMarkNames } from './coin-mark-names.ts'

type Marks = ReadonlyMap<string, string>

let known: Marks | undefined
let loading: Promise<Marks> | undefined

/** They are no part of the first page. */
function loadMarks(): Promise<Marks> {
  loading ??= import('./coin-marks.ts').then(
    ({ coinMarks }) => coinMarks,
    error => {
      appLogger.warn('the marks of the coins cannot be loaded', error)
      return new Map()
    },
  )
  return loading
}

/** The white mark of a coin; nothing for those without one, and null until it is there. */
export function useCoinMark(currencyId: string): string | null | undefined {
  const [marks, setMarks] = useState(known)
  useEffect(() => {
    if (marks) return
    let isLate = false
    loadMarks().then(loaded => {
      known = loaded
      if (!isLate) setMarks(loaded)
    })
    return () => {
      isLate = true
    }
  }, [marks])
  return marks ? marks.get(currencyId) : coinMarkNames.has(currencyId) ? null : undefined
}
