import { defineError } from './typed-error.ts'

// The user said no on the device
export const UserRefusedOnDevice = defineError('UserRefusedOnDevice')
export const UserRefusedAddress = defineError('UserRefusedAddress')
export const UserRefusedAllowManager = defineError('UserRefusedAllowManager')
export const UserRefusedFirmwareUpdate = defineError('UserRefusedFirmwareUpdate')
export const UserRefusedDeviceNameChange = defineError('UserRefusedDeviceNameChange')
export const LanguageInstallRefusedOnDevice = defineError('LanguageInstallRefusedOnDevice')
export const ImageLoadRefusedOnDevice = defineError<{ productName: string }>(
  'ImageLoadRefusedOnDevice',
)
export const ImageCommitRefusedOnDevice = defineError<{ productName: string }>(
  'ImageCommitRefusedOnDevice',
)

// The device cannot be reached
export const CantOpenDevice = defineError('CantOpenDevice')
export const DisconnectedDevice = defineError('DisconnectedDevice')
export const DisconnectedDeviceDuringOperation = defineError('DisconnectedDeviceDuringOperation')
export const UnresponsiveDeviceError = defineError('UnresponsiveDeviceError')
export const TransportError = defineError('TransportError')
/** Two jobs wanted the device at the same time. */
export const TransportRaceCondition = defineError('TransportRaceCondition')
export const TransportInterfaceNotAvailable = defineError('TransportInterfaceNotAvailable')

// The device is not in the state that the job needs
export const LockedDeviceError = defineError('LockedDeviceError')
export const ManagerDeviceLocked = defineError('ManagerDeviceLocked')
export const DeviceNotOnboarded = defineError('DeviceNotOnboarded')
export const DeviceInRecoveryMode = defineError('DeviceInRecoveryMode')
export const DeviceOnDashboardExpected = defineError('DeviceOnDashboardExpected')
export const ImageDoesNotExistOnDevice = defineError('ImageDoesNotExistOnDevice')
/** The app cannot show what it is asked to sign, and its user did not allow to sign unseen. */
export const BlindSigningDisabled = defineError('BlindSigningDisabled')
/** It could, but a service that describes it for the app does not answer. */
export const DescriptionUnavailable = defineError('DescriptionUnavailable')
/** An address that the device derives differs from the account's. */
export const WrongDeviceForAccount = defineError('WrongDeviceForAccount')
export const WrongAppForCurrency = defineError<{ expected: string; current: string }>(
  'WrongAppForCurrency',
)
export const CounterfeitDevice = defineError('CounterfeitDevice')

// Apps and firmware
export const UpdateYourApp = defineError<{ managerAppName: string }>('UpdateYourApp')
export const OutdatedApp = defineError<{ managerAppName: string }>('OutdatedApp')
export const ManagerNotEnoughSpace = defineError<{ managerAppName: string }>(
  'ManagerNotEnoughSpace',
)
export const NoSuchAppOnProvider = defineError<{ appName: string }>('NoSuchAppOnProvider')
export const UnsupportedFeatureError = defineError<{ appName: string }>('UnsupportedFeatureError')
export const FirmwareNotRecognized = defineError('FirmwareNotRecognized')
export const FirmwareOrAppUpdateRequired = defineError('FirmwareOrAppUpdateRequired')
export const LatestFirmwareVersionRequired = defineError('LatestFirmwareVersionRequired')
