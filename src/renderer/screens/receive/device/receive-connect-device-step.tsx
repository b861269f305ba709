import { useState } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import { ServiceStatusWarnings } from '#design/older/alerts/service-status-warnings.tsx'
import { connectAppAction } from '#device/connect-app/use-connect-app.ts'
import { AnalyticsFlowLocation } from '#renderer/shell/analytics/flow-locations.ts'
import { chooseConnectAppExec } from '#renderer/shell/device-action/adapters/choose-executor.ts'
import { DeviceActionScreen } from '#renderer/shell/device-action/screens/host/device-action-screen.tsx'

export type ReceiveConnectDeviceStepProps = {
  account?: AccountLike | null | undefined
  parentAccount?: Account | null | undefined
  /** The one that the user expects on an account that does not hold it yet. */
  token?: TokenCurrency | null | undefined
  transitionTo(stepId: string): void
}

/** Opens the app that can show the account's address. */
export function ReceiveConnectDeviceStep(props: ReceiveConnectDeviceStepProps) {
  const { account, parentAccount, token, transitionTo } = props
  const [action] = useState(() => connectAppAction(chooseConnectAppExec()))
  const mainAccount = account && getMainAccount(account, parentAccount)
  const tokenCurrency = account?.type === 'TokenAccount' ? account.token : token
  return (
    <>
      {mainAccount && <ServiceStatusWarnings currencies={[mainAccount.currency]} />}
      <DeviceActionScreen
        action={action}
        request={{
          ...(mainAccount && { account: mainAccount }),
          ...(tokenCurrency && { tokenCurrency }),
        }}
        analyticsPropertyFlow="receive"
        location={AnalyticsFlowLocation.receiveModal}
        onResult={() => transitionTo('receive')}
      />
    </>
  )
}
