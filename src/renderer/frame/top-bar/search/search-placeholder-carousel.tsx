import { useEffect, useState, useSyncExternalStore } from 'react'
import { useInterval } from '#core/async/use-interval.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'

const keys = ['crypto', 'stablecoins', 'stocks', 'addresses'].map(
  kind => `topBar.searchPlaceholders.${kind}`,
)
const TURN_EVERY = 7000

type Props = { visible: boolean; cycling: boolean }

/** Tells one after the other what can be searched for, in place of the field's own placeholder. */
export function SearchPlaceholderCarousel({ visible, cycling }: Props) {
  const { t } = useTranslation()
  const isStill = useReducedMotion()
  const isMoving = visible && cycling && !isStill
  const [shown, setShown] = useState(0)
  const [leaving, setLeaving] = useState<number>()

  useInterval(
    () => {
      setLeaving(shown)
      setShown((shown + 1) % keys.length)
    },
    isMoving ? TURN_EVERY : null,
  )
  useEffect(() => {
    if (!isMoving) setLeaving(undefined)
  }, [isMoving])

  return (
    <span
      aria-hidden="true"
      className={cn(
        'pointer-events-none absolute inset-y-0 start-[45px] end-16 grid items-center overflow-hidden body-1 text-muted transition-opacity',
        !visible && 'opacity-0',
      )}
    >
      {leaving !== undefined && (
        <span
          key={leaving}
          className="col-start-1 row-start-1 animate-search-placeholder-slide-out truncate"
          onAnimationEnd={() => setLeaving(undefined)}
        >
          {t(keys[leaving] ?? '')}
        </span>
      )}
      <span
        key={shown}
        className={cn(
          'col-start-1 row-start-1 truncate',
          leaving !== undefined && 'animate-search-placeholder-slide-in',
        )}
      >
        {t(keys[shown] ?? '')}
      </span>
    </span>
  )
}

const query = () => matchMedia('(prefers-reduced-motion: reduce)')

function useReducedMotion(): boolean {
  return useSyncExternalStore(
    onChange => {
      const media = query()
      media.addEventListener('change', onChange)
      return () => media.removeEventListener('change', onChange)
    },
    () => query().matches,
  )
}
