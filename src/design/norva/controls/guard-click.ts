import type { MouseEventHandler } from 'react'

/** What is out of use or busy must not follow its link or send its form either. */
export const guardClick = <T>(
  isBlocked: boolean,
  onClick: MouseEventHandler<T> | undefined,
): MouseEventHandler<T> | undefined => (isBlocked ? event => event.preventDefault() : onClick)
