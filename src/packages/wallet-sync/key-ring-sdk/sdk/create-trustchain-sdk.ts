import { HWDeviceProvider, type WithDevice } from '../auth/hw-device-provider.ts'
import { MockTrustchainSDK } from './mock-trustchain-sdk.ts'
import {
  type AnyTrustchainSDK,
  type TrustchainLifecycle,
  TrustchainSDK,
  type TrustchainSDKContext,
} from './trustchain-sdk.ts'

export function createTrustchainSDK(
  isMock: boolean,
  context: TrustchainSDKContext,
  withDevice: WithDevice,
  lifecycle?: TrustchainLifecycle,
): AnyTrustchainSDK {
  if (isMock) return new MockTrustchainSDK(context, lifecycle)
  const provider = new HWDeviceProvider(context.apiBaseUrl, withDevice)
  return new TrustchainSDK(context, provider, lifecycle)
}
