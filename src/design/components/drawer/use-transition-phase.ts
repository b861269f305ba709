import { useEffect, useState } from 'react'

export type TransitionPhase = 'entering' | 'entered' | 'exiting' | 'exited'

/**
 * Follows an open flag and takes its time for it. Turned back half way, it is at once where it came
 * from.
 */
export function useTransitionPhase(
  isOpen: boolean,
  { enter, exit }: { enter: number; exit: number },
): TransitionPhase {
  const [arrived, setArrived] = useState(isOpen)
  useEffect(() => {
    if (arrived === isOpen) return
    const timer = setTimeout(() => setArrived(isOpen), isOpen ? enter : exit)
    return () => clearTimeout(timer)
  }, [arrived, isOpen, enter, exit])
  if (arrived === isOpen) return isOpen ? 'entered' : 'exited'
  return isOpen ? 'entering' : 'exiting'
}
