import { useEffect, useEffectEvent, useRef } from 'react'
import { stableStringify } from '#core/encoding/stable-json.ts'
import { page, track } from './track.ts'

export type TrackProps = {
  event: string
  onMount?: boolean
  onUnmount?: boolean
  onUpdate?: boolean
  mandatory?: boolean
  [property: string]: unknown
}

/** Draws nothing; sends its event at the moments that it is asked for. */
export function Track(props: TrackProps) {
  const { event, onMount, onUnmount, onUpdate, mandatory, ...properties } = props
  const send = () => void track(event, properties, { mandatory })
  const key = stableStringify(props)
  const seenKey = useRef(key)

  const mounted = useEffectEvent(() => {
    if (onMount) send()
  })
  const updated = useEffectEvent((nextKey: string) => {
    if (onUpdate && nextKey !== seenKey.current) send()
    seenKey.current = nextKey
  })
  // One tick later the event names the page that the user went to.
  const unmounted = useEffectEvent(() => {
    if (onUnmount) setTimeout(send)
  })

  useEffect(() => {
    mounted()
    return () => unmounted()
  }, [])
  useEffect(() => updated(key), [key])
  return null
}

export type TrackPageProps = {
  category: string
  name?: string
  /** False keeps the current page as the source of the next page view. */
  refreshSource?: boolean
  mandatory?: boolean
  [property: string]: unknown
}

/** Draws nothing; reports a page view now and whenever a property changes. */
export function TrackPage(view: TrackPageProps) {
  const key = stableStringify(view)
  const report = useEffectEvent((_key: string) => {
    const { category, name, refreshSource = true, mandatory = false, ...props } = view
    void page({ category, name, props }, { updateRoutes: true, refreshSource, mandatory })
  })
  useEffect(() => report(key), [key])
  return null
}
