import { useState } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { type AnalyticsPage, getWalletSyncAnalyticsFlow } from '../flows/wallet-sync-analytics.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { StepTitle } from '../pieces/step-page.tsx'
import { DesktopInstructionsPanel, MobileQRCodePanel } from './instructions-panels.tsx'

type Props = { sourcePage: AnalyticsPage; error: Error | null; onRetry(): void }

/** Phones scan the code. Another computer joins with the device. */
export function QRCodeStep({ sourcePage, error, onRetry }: Props) {
  const { t } = useTranslation()
  const { qrCodeUrl } = useAppSelector(walletSyncUISelector)
  const [target, setTarget] = useState<'mobile' | 'desktop'>('mobile')
  if (error) return <ErrorDisplay error={error} withExportLogs onRetry={onRetry} />
  return (
    <>
      <TrackPage
        category="Sync with QR code"
        source={sourcePage}
        flow={getWalletSyncAnalyticsFlow()}
      />
      <StepTitle isCentered title={t('walletSync.synchronize.qrCode.title')} />
      <SegmentedControl
        selectedValue={target}
        onSelectedChange={setTarget}
        aria-label={t('walletSync.synchronize.qrCode.title')}
      >
        <SegmentedControlButton value="mobile">
          {t('walletSync.synchronize.qrCode.mobile.label')}
        </SegmentedControlButton>
        <SegmentedControlButton value="desktop">
          {t('walletSync.synchronize.qrCode.desktop.label')}
        </SegmentedControlButton>
      </SegmentedControl>
      {target === 'mobile' ? <MobileQRCodePanel url={qrCodeUrl} /> : <DesktopInstructionsPanel />}
    </>
  )
}
