import { useEffect, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useSyncWhile } from '#renderer/screens/staking/use-sync-while.ts'

type Props = {
  until: Date
  accountId: string
  /** Whether the account knows that it is over. */
  isReady: boolean
}

/** Counts down to a moment, second by second. Then the account has to learn that it has come. */
export function TimeLeft({ until, accountId, isReady }: Props) {
  const { t } = useTranslation()
  const [now, setNow] = useState(Date.now)
  const seconds = Math.ceil((until.getTime() - now) / 1000)
  const isOver = seconds <= 0
  useEffect(() => {
    if (isOver) return
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [isOver])
  useSyncWhile(isOver && !isReady, { accountId, every: 6000, times: 10 })
  if (isOver) return t('elrond.undelegation.ready')
  return <span className="tabular-nums">{formatTimeLeft(seconds)}</span>
}

const units = [
  ['d', 86_400, Number.POSITIVE_INFINITY],
  ['h', 3600, 24],
  ['m', 60, 60],
] as const

/** "1d : 1h : 1m : 1s". What is 0 is left out, except for the seconds. */
export function formatTimeLeft(seconds: number): string {
  const parts = units.flatMap(([letter, size, most]) => {
    const count = Math.floor(seconds / size) % most
    return count > 0 ? [`${count}${letter}`] : []
  })
  return [...parts, `${seconds % 60}s`].join(' : ')
}
