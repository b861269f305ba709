import { type ReactNode, Suspense, useEffect, useState } from 'react'

/** In milliseconds. A page that is never idle, or never drawn, must not wait for ever. */
const LONGEST_WAIT = 1000

/** Resolves once what is to be drawn now has been drawn. */
export function untilIdle(): Promise<unknown> {
  return new Promise(resolve => requestIdleCallback(resolve, { timeout: LONGEST_WAIT }))
}

/** Leaves its children out of the first drawing, which is there sooner without them. They may load. */
export function WhenIdle({ children }: { children: ReactNode }) {
  const [isIdle, setIdle] = useState(false)
  useEffect(() => {
    void untilIdle().then(() => setIdle(true))
  }, [])
  return isIdle && <Suspense>{children}</Suspense>
}
