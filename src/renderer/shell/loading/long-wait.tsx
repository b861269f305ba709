import { useEffect, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Spinner } from '#design/older/motion/spinner.tsx'

/** Milliseconds. Most networks answer sooner, also when they are asked twice. */
const PATIENCE = 15_000

/** What to say once the network has been silent for a while; empty before. */
export function useLongWait(isWaiting: boolean): string {
  const { t } = useTranslation()
  const [isLong, setLong] = useState(false)
  useEffect(() => {
    if (!isWaiting) return
    const timer = setTimeout(() => setLong(true), PATIENCE)
    return () => {
      clearTimeout(timer)
      setLong(false)
    }
  }, [isWaiting])
  return isWaiting && isLong ? t('common.waitingForNetwork') : ''
}

/** Stands below what turns. */
export const LongWait = () => (
  <p className="text-center body-3 text-muted" role="status">
    {useLongWait(true)}
  </p>
)

/** In place of what the network has yet to tell. */
export const NetworkWait = () => (
  <>
    <Spinner size={32} my={6} mx="auto" />
    <LongWait />
  </>
)
