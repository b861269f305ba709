import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Devices } from '#design/norva/icons/icon-set.tsx'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AnalyticsPage, getWalletSyncAnalyticsFlow } from '../flows/wallet-sync-analytics.ts'
import { walletSyncUISelector } from '../flows/wallet-sync-ui.slice.ts'
import { OptionCard } from '../pieces/option-card.tsx'
import { StepTitle } from '../pieces/step-page.tsx'

/** The QR code is offered where this installation can already let others in. */
export function SynchronizeModeStep({ goToSyncWithDevice }: { goToSyncWithDevice(): void }) {
  const { t } = useTranslation()
  return (
    <>
      <TrackPage category={AnalyticsPage.SyncMethod} flow={getWalletSyncAnalyticsFlow()} />
      <StepTitle title={t('walletSync.synchronize.chooseMethod.title')} />
      <OptionCard
        icon={Devices}
        title={t('walletSync.synchronize.chooseMethod.connectDevice.title')}
        description={t('walletSync.synchronize.chooseMethod.connectDevice.description')}
        data-testid="walletSync-synchronize-connectDevice"
        onClick={goToSyncWithDevice}
      />
    </>
  )
}

export function PinCodeStep() {
  const { t } = useTranslation()
  const { qrCodePinCode } = useAppSelector(walletSyncUISelector)
  return (
    <>
      <TrackPage category={AnalyticsPage.PinCode} />
      <StepTitle
        isCentered
        title={t('walletSync.synchronize.pinCode.title')}
        description={t('walletSync.synchronize.pinCode.description')}
      />
      <div className="flex justify-center gap-12">
        {[...(qrCodePinCode ?? '')].map((digit, index) => (
          <span
            // biome-ignore lint/suspicious/noArrayIndexKey: a digit is its place
            key={index}
            data-testid={`pin-code-digit-${index}`}
            className="flex size-48 items-center justify-center rounded-sm bg-muted heading-4-semi-bold text-base"
          >
            {digit}
          </span>
        ))}
      </div>
    </>
  )
}
