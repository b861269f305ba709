import { useTranslation } from '#core/display/use-translation.ts'
import type { ContentCard } from '#renderer/shell/content-cards/dynamic-content.slice.ts'

export type Eligibility =
  | { kind: 'eligible' | 'missing-id' | 'pending' }
  | { kind: 'blocked'; blockedBy: string; reason: string }

/** Why the wallet would not show a card now. */
export function judgeCard(
  { id, expiresAt }: ContentCard,
  dismissed: Record<string, number>,
): Eligibility {
  if (!id) return { kind: 'missing-id' }
  const block = (blockedBy: string, time: Date | number): Eligibility => ({
    kind: 'blocked',
    blockedBy,
    reason: new Date(time).toLocaleString(),
  })
  if (Object.hasOwn(dismissed, id)) return block('dismissal', dismissed[id] ?? 0)
  if (expiresAt && expiresAt.getTime() < Date.now()) return block('expiry', expiresAt)
  return { kind: 'eligible' }
}

export function ContentCardEligibilityStatus({ status }: { status: Eligibility }) {
  const { t } = useTranslation()
  if (status.kind === 'blocked') {
    const { blockedBy, reason } = status
    return (
      <span className="body-3 text-error">
        {t('settings.developer.brazeTools.modal.inspect.blockedBy', { blockedBy, reason })}
      </span>
    )
  }
  if (status.kind === 'eligible') {
    return (
      <span className="body-3 text-success">
        {t('settings.developer.brazeTools.modal.inspect.eligibleStatus')}
      </span>
    )
  }
  return (
    <span className="body-3 text-muted">
      {status.kind === 'missing-id'
        ? t('settings.developer.brazeTools.modal.inspect.missingIdStatus')
        : t('settings.developer.brazeTools.modal.inspect.unevaluatedStatus')}
    </span>
  )
}
