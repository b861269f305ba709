import { type DeviceLanguage, findDeviceLanguage } from '#core/device-models/device-languages.ts'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { AppLanguage } from '#renderer/shell/i18n/languages.ts'

type Situation = {
  appLanguage: Pick<AppLanguage, 'deviceSupport'>
  before: Pick<DeviceInfo, 'languageId'>
  after: Pick<DeviceInfo, 'languageId'>
  /** Labels of the languages that the old firmware had, and the new one has. */
  oldLanguages: string[]
  newLanguages: string[]
  /** The user wants the device to speak the language of the app. */
  confirmedPrompt: boolean
}

type LanguagePlan =
  | { type: 'ask' | 'install-new' | 'install-previous'; language: DeviceLanguage }
  | { type: 'nothing' }

/** Which language a device gets after its update. English is always there. */
export function planLanguage(situation: Situation): LanguagePlan {
  const { before, after, oldLanguages, newLanguages, confirmedPrompt } = situation
  const wanted = situation.appLanguage.deviceSupport
  const previous = findDeviceLanguage(before.languageId)
  if (wanted) {
    const language = wanted.label
    const isNew = !oldLanguages.includes(language) && newLanguages.includes(language)
    const current = findDeviceLanguage(after.languageId)
    if (confirmedPrompt) return { type: 'install-new', language }
    if (isNew && current && current !== language) return { type: 'ask', language }
  }
  if (previous && previous !== 'english') return { type: 'install-previous', language: previous }
  return { type: 'nothing' }
}
