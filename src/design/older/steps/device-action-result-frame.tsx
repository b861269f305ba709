import type { ReactNode } from 'react'
import { DeviceActionLoadingScreen } from '../../host/host.ts'

/** The device has answered, and the wallet is at work with it. */
export const DeviceActionResultFrame = ({ children }: { children?: ReactNode }) => (
  <DeviceActionLoadingScreen>{children}</DeviceActionLoadingScreen>
)
