import { existsSync } from 'node:fs'
import { hostname, platform, release, type } from 'node:os'
import { dirname, join } from 'node:path'
import type { Bootstrap, DistributionChannel } from '#bridge-scripts/window-bridge.ts'

export function operatingSystem(): Bootstrap['os'] {
  return { platform: platform(), type: type(), hostname: hostname(), release: release() }
}

/** The stores leave their marks where they install: a receipt on macOS, the folder on Windows. */
export function distributionChannel(
  system: string = process.platform,
  executable: string = process.execPath,
): DistributionChannel {
  const receipt = join(dirname(executable), '..', '_MASReceipt', 'receipt')
  if (system === 'darwin' && existsSync(receipt)) return 'mac-app-store'
  if (system === 'win32' && /[\\/]WindowsApps[\\/]/i.test(executable)) return 'windows-store'
  return 'direct'
}
