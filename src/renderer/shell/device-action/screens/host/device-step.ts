import type { DeviceProgress } from '#device/connect-app/device-progress.ts'
import type { ConnectAppState } from '#device/connect-app/use-connect-app.ts'
import type { ManagerActionState, RepairControls } from '../../adapters/manager-action.ts'
import type { TransactionSignState } from '../../adapters/transaction-sign-state.ts'

/** The state of any device action, as far as screens show it. */
export type DeviceActionStatus = DeviceProgress &
  Partial<
    Omit<ConnectAppState & ManagerActionState & TransactionSignState, keyof DeviceProgress> &
      RepairControls & { signMessageRequested: unknown }
  >

/** The first that applies is shown: what the user has to do comes before what is going on. */
const steps = {
  repair: status => status.repairModalOpened?.auto,
  error: status => status.error,
  bootloader: status => status.deviceInfo?.isBootloader,
  wrongDevice: status => status.inWrongDeviceForAccount,
  connect: status => (!status.device && !status.isLoading) || status.unresponsive,
  locked: status => status.isLocked,
  quitApp: status => status.requestQuitApp,
  allowManager: status => status.allowManagerRequested,
  installApp: status => status.installingApp,
  openApp: status => status.requestOpenApp,
  signMessage: status => status.signMessageRequested,
  sign: status => status.deviceSignatureRequested,
  transactionChecks: status =>
    status.transactionChecksOptInTriggered && status.transactionChecksOptIn === null,
  sending: status => status.deviceStreamingProgress,
} satisfies Record<string, (status: DeviceActionStatus) => unknown>

export type DeviceStep = keyof typeof steps | 'wait'

export function chooseDeviceStep(status: DeviceActionStatus): DeviceStep {
  const names = Object.keys(steps) as (keyof typeof steps)[]
  return names.find(name => steps[name](status)) ?? 'wait'
}
