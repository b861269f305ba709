import { useEffect, useState } from 'react'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { log } from '#core/log/log.ts'
import { type ConnectAppResult, connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { prepareCurrency } from '#renderer/shell/sync/bridge-cache.ts'
import { useExtraTrackingPair } from '#renderer/shell/sync/use-extra-tracking-pairs.ts'
import { ADD_ACCOUNT_PAGES } from '../tracking/add-account-events.ts'
import { AddAccountPageTracker } from '../tracking/add-account-telemetry.tsx'

type Props = {
  currency: CryptoCurrency
  onConnect(result: ConnectAppResult): void
  analyticsPropertyFlow?: string
}

/** Gets the currency's app open on the device. */
export function ConnectYourDeviceStep({ currency, onConnect, analyticsPropertyFlow }: Props) {
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  useExtraTrackingPair(currency, useAppSelector(counterValueCurrencySelector))
  useEffect(() => {
    // The scan says so if the network is out of reach.
    prepareCurrency(currency).catch(error => log('add-account', 'no preload', error))
  }, [currency])
  return (
    <div className="flex grow flex-col items-center justify-center">
      <AddAccountPageTracker page={ADD_ACCOUNT_PAGES.DEVICE_CONNECTION} />
      <DeviceActionScreen
        action={action}
        request={{ currency }}
        onResult={onConnect}
        location={AnalyticsFlowLocation.addAccountModal}
        analyticsPropertyFlow={analyticsPropertyFlow}
      />
    </div>
  )
}
