import { useEffect, useState } from 'react'

/** Whether so many milliseconds have passed since a time, or else since the first drawing. */
export function useIsTimeOver(duration: number, startedAt?: number): boolean {
  const [isOver, setOver] = useState(() => getRest(duration, startedAt) <= 0)
  useEffect(() => {
    const rest = getRest(duration, startedAt)
    setOver(rest <= 0)
    if (rest <= 0) return
    const timer = setTimeout(() => setOver(true), rest)
    return () => clearTimeout(timer)
  }, [duration, startedAt])
  return isOver
}

function getRest(duration: number, startedAt?: number): number {
  return startedAt === undefined ? duration : startedAt + duration - Date.now()
}
