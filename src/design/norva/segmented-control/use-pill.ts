import { type RefObject, useLayoutEffect, useState } from 'react'

export type Pill = { width: number; height: number; x: number; isReady: boolean }

export const findSelected = (group: HTMLElement) =>
  group.querySelector<HTMLElement>('[role=radio][aria-checked=true]')

/** Where the highlight stands: under the selected option. Its first place is taken without a slide. */
export function usePill(group: RefObject<HTMLElement | null>): Pill {
  const [place, setPlace] = useState({ width: 0, height: 0, x: 0 })
  const [isReady, setReady] = useState(false)

  const measure = () => {
    if (!group.current) return
    const option = findSelected(group.current)
    const next = {
      width: option?.offsetWidth ?? 0,
      height: group.current.offsetHeight,
      x: option?.offsetLeft ?? 0,
    }
    setPlace(last =>
      last.width === next.width && last.height === next.height && last.x === next.x ? last : next,
    )
  }

  // Any drawing may have moved the options.
  useLayoutEffect(measure)

  // biome-ignore lint/correctness/useExhaustiveDependencies: measuring reads nothing but the group
  useLayoutEffect(() => {
    const frame = requestAnimationFrame(() => setReady(true))
    const sizes = typeof ResizeObserver === 'undefined' ? undefined : new ResizeObserver(measure)
    if (group.current) sizes?.observe(group.current)
    return () => {
      cancelAnimationFrame(frame)
      sizes?.disconnect()
    }
  }, [group])

  return { ...place, isReady }
}
