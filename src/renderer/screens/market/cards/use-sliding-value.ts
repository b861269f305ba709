import { useEffect, useRef, useState } from 'react'

const DURATION = 1200

/** Follows a value at an easing pace, from wherever it has come to. */
export function useSlidingValue(value: number): number {
  const [shown, setShown] = useState(value)
  const latest = useRef(value)
  useEffect(() => {
    const start = latest.current
    if (start === value) return
    const startedAt = performance.now()
    let frame = requestAnimationFrame(function draw(now) {
      const progress = Math.min(1, Math.max(0, (now - startedAt) / DURATION))
      latest.current = start + (value - start) * (1 - (1 - progress) ** 3)
      setShown(latest.current)
      if (progress < 1) frame = requestAnimationFrame(draw)
    })
    return () => cancelAnimationFrame(frame)
  }, [value])
  return shown
}
