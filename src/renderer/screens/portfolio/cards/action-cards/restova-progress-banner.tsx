import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { useRestovaDeeplink } from '#core/post-onboarding/use-restova-links.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import type { RestovaSubscriptionState } from '#renderer/shell/restova/restova-backup.ts'
import { DEFAULT_RESTOVA_APP_ID } from '#renderer/shell/restova/restova-values.ts'
import { useRestovaBannerState } from '#renderer/shell/restova/use-restova-banner-state.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { ActionCard } from './action-card.tsx'

type Step = { step: number; texts: string }

/** The banner shows between the first step and the last. */
const steps: Partial<Record<RestovaSubscriptionState, Step>> = {
  VIREO_SUBSCRIBE: { step: 2, texts: 'dashboard.restovaBanner.subscribeDone' },
  BACKUP_VERIFY_IDENTITY: { step: 3, texts: 'dashboard.restovaBanner.verifyIdentity' },
  BACKUP_DEVICE_CONNECTION: { step: 4, texts: 'dashboard.restovaBanner.connectDevice' },
}
const STEPS = 5
/** From here on the user has paid for a backup that they do not have. */
const FIRST_URGENT_STEP = 3

/** Reminds of a backup that was begun. Where there is none, its children show. */
export function RestovaProgressBanner({ children }: { children?: ReactNode }) {
  const { t } = useTranslation()
  const flag = useFeature('restovaServicesDesktop')
  const { bannerSubscriptionNotification, restovaId = DEFAULT_RESTOVA_APP_ID } = flag.params ?? {}
  const { data, dismissBanner } = useRestovaBannerState(restovaId)
  const resume = useWayTo(
    useRestovaDeeplink(flag, {
      redirectTo: 'resumeActivate',
      source: 'zvk-banner-unfinished-onboarding',
      campaign: 'restova-launch',
    }),
  )
  const current = steps[data.subscriptionState]
  if (!bannerSubscriptionNotification || !current || !data.displayBanner || !resume) return children
  const { step, texts } = current
  return (
    <ActionCard
      leftContent={<BackupProgress step={step} />}
      title={t(`${texts}.title`)}
      description={t(`${texts}.description`)}
      actions={{
        primary: { label: t(`${texts}.primaryCta`), action: resume },
        dismiss: { label: t(`${texts}.secondaryCta`), action: dismissBanner },
      }}
    />
  )
}

function BackupProgress({ step }: { step: number }) {
  const isUrgent = step >= FIRST_URGENT_STEP
  const ring = { cx: 20, cy: 20, r: 18, strokeWidth: 4, pathLength: STEPS }
  return (
    <div className="relative flex size-40 shrink-0 items-center justify-center body-4-semi-bold text-base">
      <svg aria-hidden="true" viewBox="0 0 40 40" fill="none" className="absolute -rotate-90">
        <circle {...ring} className="stroke-muted-subtle" />
        <circle
          {...ring}
          strokeDasharray={`${step} ${STEPS}`}
          className={cn(isUrgent ? 'stroke-warning' : 'stroke-active')}
        />
      </svg>
      {isUrgent ? <Warning size={16} className="text-warning" /> : `${step}/${STEPS - 1}`}
    </div>
  )
}
