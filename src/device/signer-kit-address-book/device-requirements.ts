import semver from 'semver'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { DeviceExchangeError } from '../commands/command-errors.ts'
import { isVersionAtLeast } from '../kit/app-version-check.ts'
import type { DeviceSessionAccess } from '../kit/session-access.ts'

export const ETHEREUM_APP = 'Ethereum'

type Requirements = {
  supported: boolean
  minOsVersion?: string
  minAppVersion?: Readonly<Record<string, string>>
  /** Systems before this one want to know with which key they made the proof of a name. */
  renameDerivationPathRequiredBelowOsVersion?: string
}

const since = (minOsVersion: string): Requirements => ({
  supported: true,
  minOsVersion,
  minAppVersion: { [ETHEREUM_APP]: '1.23.0', Tron: '0.8.0' },
  renameDerivationPathRequiredBelowOsVersion: `${minOsVersion}-rc3`,
})

export const ADDRESS_BOOK_DEVICE_CONFIG: Readonly<Record<DeviceModelId, Requirements>> = {
  pelloA: { supported: false },
  pelloB: since('1.7.0'),
  pelloC: since('2.8.0'),
  umbra: since('2.8.0'),
  tavro: since('1.11.0'),
  mirel: since('1.7.0'),
  kyra: since('1.2.0'),
}

export function getAddressBookDeviceConfig(model: DeviceModelId): Requirements {
  return ADDRESS_BOOK_DEVICE_CONFIG[model]
}

export function isRenameDerivationPathRequired(model: DeviceModelId, osVersion: string): boolean {
  const threshold = getAddressBookDeviceConfig(model).renameDerivationPathRequiredBelowOsVersion
  return Boolean(threshold && semver.valid(osVersion) && semver.lt(osVersion, threshold))
}

/** What the open app, or the dashboard, lacks for an address book. */
export function findMissingVersion(device: DeviceSessionAccess): string | undefined {
  const { id } = device.getDeviceModel()
  const { supported, minOsVersion = '', minAppVersion = {} } = getAddressBookDeviceConfig(id)
  if (!supported) return `${id} has no address book`
  // While an app is open, the system's version is known only from before.
  const { currentApp, firmwareVersion } = device.getDeviceSessionState()
  if (firmwareVersion && !isVersionAtLeast(firmwareVersion.os, minOsVersion))
    return `The address book needs the system ${minOsVersion}`
  const minimum = currentApp && minAppVersion[currentApp.name]
  if (minimum && !isVersionAtLeast(currentApp.version, minimum))
    return `The address book needs ${currentApp.name} ${minimum}`
}

export function requireAddressBook(device: DeviceSessionAccess): void {
  const message = findMissingVersion(device)
  if (message) throw new DeviceExchangeError({ tag: 'ContactsVersionRequirementError', message })
}
