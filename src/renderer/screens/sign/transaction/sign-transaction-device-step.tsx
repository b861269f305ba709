import { getMainAccount } from '#core/accounts/account-parts.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { getEnv } from '#core/env/env.ts'
import { useTransactionAction } from '#renderer/shell/device-action/adapters/use-transaction-action.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'
import { requireApps, type SignFlow, toAppRequests } from './use-signing-answer.ts'

export function SignTransactionDeviceStep(props: SignFlow) {
  const { account, parentAccount, transaction, status, request, onResult } = props
  const { useApp, dependencies, manifestId, manifestName, location } = request
  const action = useTransactionAction()
  if (!account || !transaction) return null
  const { currency } = getMainAccount(account, parentAccount)
  const apps = getEnv('SWAP_DISABLE_APPS_INSTALL')
    ? { dependencies: toAppRequests(dependencies), requireLatestFirmware: false }
    : requireApps(currency, dependencies)
  return (
    <>
      <TrackPage category="Sign Transaction Flow" name="Step ConnectDevice" />
      <DeviceActionScreen
        action={action}
        request={{
          account,
          parentAccount,
          transaction,
          status,
          manifestId,
          manifestName,
          ...apps,
          appName: useApp,
        }}
        location={location}
        onResult={onResult}
      />
    </>
  )
}
