import { useEffect, useState } from 'react'

export type TransitionPhase = 'entering' | 'entered' | 'exiting' | 'exited'

/**
 * Follows an open flag and takes its time for it. Turned back half way, it is at once where it came
 * from. What `appears` takes its time also when it is drawn open at first.
 */
export function useTransitionPhase(
  isOpen: boolean,
  { enter, exit, appears = false }: { enter: number; exit: number; appears?: boolean },
): TransitionPhase {
  const [arrived, setArrived] = useState(isOpen && !appears)
  useEffect(() => {
    if (arrived === isOpen) return
    const timer = setTimeout(() => setArrived(isOpen), isOpen ? enter : exit)
    return () => clearTimeout(timer)
  }, [arrived, isOpen, enter, exit])
  if (arrived === isOpen) return isOpen ? 'entered' : 'exited'
  return isOpen ? 'entering' : 'exiting'
}
