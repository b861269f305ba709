import { type UIEventHandler, useEffect, useMemo, useRef } from 'react'
import { debounce } from '../foundations/debounce.ts'

const ROW_HEIGHT = 64
const QUIET_TIME = 150

type Options = {
  /** Asks for more rows. */
  onScrollBottom: (() => void) | undefined
  loading: boolean
  /** Rows that may be left below when it asks. */
  thresholdInRow?: number
}

/** A scroll handler that asks for more rows near the end; none when nobody can be asked. */
export function useScrollBottomTrigger({
  onScrollBottom,
  loading,
  thresholdInRow = 2,
}: Options): UIEventHandler<HTMLElement> | undefined {
  const lastTop = useRef(0)
  const latest = useRef({ onScrollBottom, loading, thresholdInRow })
  useEffect(() => {
    latest.current = { onScrollBottom, loading, thresholdInRow }
  })
  const check = useMemo(
    () =>
      debounce((container: HTMLElement) => {
        const { onScrollBottom, loading, thresholdInRow } = latest.current
        const { scrollTop, clientHeight, scrollHeight } = container
        const isNearEnd = scrollTop + clientHeight >= scrollHeight - thresholdInRow * ROW_HEIGHT
        if (isNearEnd && !loading) onScrollBottom?.()
      }, QUIET_TIME),
    [],
  )
  useEffect(() => check.cancel, [check])

  if (!onScrollBottom) return undefined
  return ({ currentTarget }) => {
    if (currentTarget.scrollTop === lastTop.current) return // it moved sideways
    lastTop.current = currentTarget.scrollTop
    check(currentTarget)
  }
}
