import type { PictogramName } from '../../pictograms/pictograms.ts'
import { LockCircleIcon } from '../icons/desktop-icons.tsx'
import { UiIcon } from '../kit/elements/ui-icon.tsx'

export type ErrorKindIconProps = {
  error?: Error | null | undefined
  /** In pixels. */
  size?: number | undefined
}

/** What kind of trouble it is, at a glance. */
export function ErrorKindIcon({ error, size = 44 }: ErrorKindIconProps) {
  if (!error) return null
  if (error.name === 'ManagerDeviceLocked') return <LockCircleIcon size={size} />
  if (refusals.has(error.name)) return <UiIcon name="Info" size={size} color="primary.c80" />
  return <UiIcon name={glyphs[error.name] ?? 'DeleteCircle'} size={size} />
}

/** What the user said no to is no failure. */
const refusals = new Set([
  'UserRefusedFirmwareUpdate',
  'UserRefusedAllowManager',
  'UserRefusedOnDevice',
  'UserRefusedAddress',
  'LanguageInstallRefusedOnDevice',
  'ImageDoesNotExistOnDevice',
  'ImageLoadRefusedOnDevice',
  'UserRefusedDeviceNameChange',
])

const glyphs: Record<string, PictogramName> = {
  DeviceNotOnboarded: 'Information',
  SwapGenericAPIError: 'NetworkError',
  NoSuchAppOnProvider: 'NetworkError',
}
