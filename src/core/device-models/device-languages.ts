export const DEVICE_LANGUAGE_IDS = {
  english: 0,
  french: 1,
  spanish: 2,
  brazilian: 3,
  german: 4,
  russian: 5,
  turkish: 6,
  thai: 7,
} as const

export type DeviceLanguage = keyof typeof DEVICE_LANGUAGE_IDS

export function findDeviceLanguage(id: number): DeviceLanguage | undefined {
  const entries = Object.entries(DEVICE_LANGUAGE_IDS) as [DeviceLanguage, number][]
  return entries.find(([, languageId]) => languageId === id)?.[0]
}
