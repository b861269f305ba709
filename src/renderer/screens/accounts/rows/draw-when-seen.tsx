import { type ReactNode, useEffect, useRef, useState } from 'react'

type Props = {
  /** Pixels that the place takes until then. */
  height: number
  children: ReactNode
}

const NEARBY = '400px'

/** Draws its children as they come near the window, and then keeps them. */
export function DrawWhenSeen({ height, children }: Props) {
  const place = useRef<HTMLDivElement>(null)
  const [isSeen, setSeen] = useState(false)
  useEffect(() => {
    if (!place.current || isSeen) return
    const observer = new IntersectionObserver(
      entries => {
        if (entries.some(({ isIntersecting }) => isIntersecting)) setSeen(true)
      },
      { rootMargin: NEARBY },
    )
    observer.observe(place.current)
    return () => observer.disconnect()
  }, [isSeen])
  return (
    <div ref={place} style={{ minHeight: height }}>
      {isSeen && children}
    </div>
  )
}
