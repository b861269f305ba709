import { useEffect, useEffectEvent } from 'react'
import { keyframes, styled } from 'styled-components'
import { getEnv } from '#core/env/env.ts'

type Props = {
  /** Milliseconds. */
  duration: number
  onComplete?(): void
  /** With 0, the end is not reported. */
  nonce?: number
}

/** Shows how time runs out. */
export function TimedProgressBar({ duration, onComplete, nonce = 1 }: Props) {
  const complete = useEffectEvent(() => nonce && onComplete?.())
  useEffect(() => {
    const timer = setTimeout(() => complete(), duration)
    return () => clearTimeout(timer)
  }, [duration])
  return (
    <Bar style={{ animationDuration: `${duration}ms` }} $isStill={!!getEnv('PLAYWRIGHT_RUN')} />
  )
}

const fill = keyframes`
  from { transform: scaleX(0); }
`

const Bar = styled.div<{ $isStill: boolean }>`
  height: 5px;
  background: ${({ theme }) => theme.colors.primary.c80};
  transform: scaleX(${({ $isStill }) => ($isStill ? 0 : 1)});
  transform-origin: left;
  animation: ${({ $isStill }) => ($isStill ? 'none' : fill)} linear;
`
