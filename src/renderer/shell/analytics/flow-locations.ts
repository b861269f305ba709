/** Where in the wallet something happens, as events name it. */
export const AnalyticsFlowLocation = {
  talisoSync: 'Taliso Sync',
  addAccountModal: 'Add account modal',
  managerDashboard: 'Manager Dashboard',
  receiveModal: 'Receive Modal',
  exchange: 'Exchange',
  onboardingFlow: 'Onboarding flow',
  sendModal: 'Send Modal',
  stake: 'Stake Portfolio',
  genericDAppTransactionSend: 'Generic DApp Transaction Send',
  wapiRawTransactionSend: 'Wallet-API Raw Transaction Send',
} as const
export type AnalyticsFlowLocation =
  (typeof AnalyticsFlowLocation)[keyof typeof AnalyticsFlowLocation]

export const ConnectionType = { USB: 'USB', BLE: 'BLE' } as const
export type ConnectionType = (typeof ConnectionType)[keyof typeof ConnectionType]

let trackingSource = ''

/** The flow that the user came from. Flows set it before they open. */
export function setTrackingSource(name: string): void {
  trackingSource = name
}

export function getTrackingSource(): string {
  return trackingSource
}
