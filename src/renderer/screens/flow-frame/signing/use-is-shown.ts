import { type RefObject, useEffect, useRef } from 'react'

/** Whether the component is still there, for work that goes on without it. */
export function useIsShown(): RefObject<boolean> {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  return isShown
}
