/** Where people set up a device. */
export const DEVICE_SETUP = '/onboarding/select-device'

export const FIRMWARE_UPDATE = '/manager?firmwareUpdate=true'

/** The manager, where the user finds these apps at once. */
export const getManagerPath = (appNames: string[] = []) =>
  appNames.length > 0 ? `/manager?q=${encodeURIComponent(appNames.join(', '))}` : '/manager'
