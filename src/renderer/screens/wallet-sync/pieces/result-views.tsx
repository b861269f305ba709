import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { ButtonAppearance } from '#design/norva/controls/button-classes.ts'
import { Check, DeleteCircle, Information } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { type AnalyticsPage, getWalletSyncAnalyticsFlow } from '../flows/wallet-sync-analytics.ts'
import { StepTitle } from './step-page.tsx'

type SuccessViewProps = {
  title: string
  description?: string | undefined
  withClose?: boolean
  withCta?: boolean
  onClick?: () => void
  onClose?: () => void
  analyticsPage: AnalyticsPage
  type?: 'info' | 'success'
  /** In place of "Sync with another…". */
  specificCta?: string
  /** The buttons stand at the bottom. */
  fullHeight?: boolean
  testId?: string
}

export function SuccessView(props: SuccessViewProps) {
  const { title, description, analyticsPage, type, fullHeight = false, testId } = props
  const { withCta = false, onClick, withClose = false, onClose } = props
  const { t } = useTranslation()
  return (
    <div className={`flex flex-col gap-32 ${fullHeight ? 'h-4/5' : ''}`}>
      <TrackPage category={analyticsPage} flow={getWalletSyncAnalyticsFlow()} />
      <div className="flex grow flex-col items-center justify-center gap-24">
        {type === 'info' ? (
          <Spot icon={Information} size={72} />
        ) : (
          <Spot icon={Check} appearance="success" size={72} />
        )}
        <StepTitle isCentered title={title} description={description} {...(testId && { testId })} />
      </div>
      <div className="flex flex-col gap-12 empty:hidden">
        {withCta && onClick && (
          <ActionButton size="lg" isFull onClick={() => onClick()}>
            {props.specificCta ?? t('walletSync.success.synchAnother')}
          </ActionButton>
        )}
        {withClose && (
          <ActionButton size="lg" isFull appearance="gray" onClick={() => onClose?.()}>
            {t('walletSync.success.close')}
          </ActionButton>
        )}
      </div>
    </div>
  )
}

type ErrorViewProps = {
  title: string
  description?: string
  cta?: string
  onClick?: () => void
  analyticsPage: AnalyticsPage
  ctaVariant?: 'main' | 'shade'
  onClose?: () => void
}

const appearances: Record<'main' | 'shade', ButtonAppearance> = { main: 'base', shade: 'gray' }

export function ErrorView(props: ErrorViewProps) {
  const { title, description, cta, onClick, analyticsPage, ctaVariant = 'shade', onClose } = props
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-32">
      <TrackPage category={analyticsPage} />
      <div className="flex flex-col items-center gap-24">
        <Spot icon={DeleteCircle} appearance="error" size={72} />
        <StepTitle isCentered title={title} description={description} />
      </div>
      <div className="flex flex-col gap-12 empty:hidden">
        {cta && onClick && (
          <ActionButton
            size="lg"
            isFull
            appearance={appearances[ctaVariant]}
            onClick={() => onClick()}
          >
            {cta}
          </ActionButton>
        )}
        {onClose && (
          <ActionButton isFull appearance="no-background" onClick={() => onClose()}>
            {t('walletSync.close')}
          </ActionButton>
        )}
      </div>
    </div>
  )
}
