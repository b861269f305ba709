import { useTranslation } from '#core/display/use-translation.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import { ProgressCircle } from '#design/wallet/indicators/progress-circle.tsx'
import { discreetModeSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  /** How many votes the stake gives. */
  total: number
  used: number
  onVote: (() => void) | undefined
}

/** At 0 the circle would turn, as if it waited. */
const STILL = 0.001

/** Votes that nobody casts earn nothing. */
export function RemainingVotes({ total, used, onVote }: Props) {
  const { t } = useTranslation()
  const discreet = useAppSelector(discreetModeSelector)
  if (used >= total) return null
  const amount = discreet ? '***' : total - used
  return (
    <section className="flex items-center gap-16 rounded-md bg-surface p-16">
      <ProgressCircle
        size={50}
        progress={Math.max(STILL, Math.floor((100 * used) / total) / 100)}
      />
      <div className="flex-1">
        <h3 className="body-1-semi-bold">{t('tron.voting.remainingVotes.title', { amount })}</h3>
        <p className="body-2 text-muted">{t('tron.voting.remainingVotes.description')}</p>
      </div>
      {onVote && (
        <BaseButton size="sm" onClick={onVote}>
          {t('tron.voting.remainingVotes.button')}
        </BaseButton>
      )}
    </section>
  )
}
