import { DEVICE_LANGUAGE_IDS, type DeviceLanguage } from '#core/device-models/device-languages.ts'

/** In the order in which the user chooses. */
export const LANGUAGE_IDS = [
  'en',
  'fr',
  'de',
  'ru',
  'es',
  'ja',
  'tr',
  'ko',
  'zh',
  'pt',
  'th',
] as const
export type LanguageId = (typeof LANGUAGE_IDS)[number]

export type AppLanguage = {
  id: LanguageId
  /** In the language itself. */
  label: string
  /** How dates and amounts are written when the system does not say it. */
  locale: string
  /** Missing when the device does not speak the language. */
  deviceSupport?: { label: DeviceLanguage; id: number }
}

export const LANGUAGES: Record<LanguageId, AppLanguage> = {
  en: describe('en', 'English', 'en-US', 'english'),
  fr: describe('fr', 'Français', 'fr-FR', 'french'),
  de: describe('de', 'Deutsch', 'de-DE', 'german'),
  ru: describe('ru', 'Русский', 'ru-RU', 'russian'),
  es: describe('es', 'Español', 'es-ES', 'spanish'),
  ja: describe('ja', '日本語', 'ja-JP'),
  tr: describe('tr', 'Türkçe', 'tr-TR', 'turkish'),
  ko: describe('ko', '한국어', 'ko-KR'),
  zh: describe('zh', '简体中文', 'zh-CN'),
  pt: describe('pt', 'Português (Brasil)', 'pt-BR', 'brazilian'),
  th: describe('th', 'ภาษาไทย', 'th-TH', 'thai'),
}

export const DEFAULT_LANGUAGE = LANGUAGES.en

/** Languages that the app takes over from the system. Thai is only chosen by hand. */
export const OS_LANGUAGE_IDS: readonly LanguageId[] = LANGUAGE_IDS.filter(id => id !== 'th')

/** Regions for which what a screen offers may be restricted. */
export const RESTRICTED_LOCALES: readonly string[] = [
  ...['fa-AF', 'ps-AF', 'uz-AF', 'be-BY', 'es-CU', 'fa-IR', 'ar-IQ'],
  ...['ko-KP', 'ru-RU', 'nus-SD', 'ar-SD', 'ar-SY', 'fr-SY', 'my-MM'],
]

export function isLanguageId(value: unknown): value is LanguageId {
  return LANGUAGE_IDS.includes(value as LanguageId)
}

function describe(
  id: LanguageId,
  label: string,
  locale: string,
  onDevice?: DeviceLanguage,
): AppLanguage {
  const deviceSupport = onDevice && { label: onDevice, id: DEVICE_LANGUAGE_IDS[onDevice] }
  return { id, label, locale, ...(deviceSupport && { deviceSupport }) }
}
