import { useEffect } from 'react'

let atWork = 0

/** While the device does something long that the lock would cut short. */
export function useKeepUnlocked(isActive: boolean): void {
  useEffect(() => {
    if (!isActive) return
    atWork += 1
    return () => {
      atWork -= 1
    }
  }, [isActive])
}

export const isKeptUnlocked = (): boolean => atWork > 0
