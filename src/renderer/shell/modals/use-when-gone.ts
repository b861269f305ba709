import { useEffect, useEffectEvent, useRef } from 'react'

/** Calls back once the component has gone for good, for whoever still waits for its answer. */
export function useWhenGone(callBack: () => void): void {
  const isShown = useRef(false)
  const noteEnd = useEffectEvent(() => {
    if (!isShown.current) callBack()
  })
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
      // By then it may be back: development draws everything twice.
      queueMicrotask(noteEnd)
    }
  }, [])
}
