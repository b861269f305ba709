import { createInstance } from 'i18next'
import { initReactI18next } from 'react-i18next'
import { englishTexts } from './english-texts.ts'
import { joinTexts, type Texts } from './join-texts.ts'
import { DEFAULT_LANGUAGE, LANGUAGE_IDS, type LanguageId } from './languages.ts'

/** Other languages are one more file beside the English one. */
const translated = import.meta.glob<Texts>(['../../../**/texts.*.json', '!**/texts.en.json'], {
  import: 'default',
})

/** Those that the user can choose: English, and each that any room has texts in. */
export const languagesWithTexts = findLanguages(Object.keys(translated))

const NAMESPACE = 'app'

/** `changeLanguage` loads the language first. What it lacks is shown in English. */
export const i18n = createInstance()

i18n
  .use(initReactI18next)
  .use({ type: 'backend', read: loadLanguage })
  .init({
    lng: DEFAULT_LANGUAGE.id,
    fallbackLng: DEFAULT_LANGUAGE.id,
    defaultNS: NAMESPACE,
    ns: NAMESPACE,
    resources: { [DEFAULT_LANGUAGE.id]: { [NAMESPACE]: englishTexts } },
    partialBundledLanguages: true,
    initAsync: false,
    // Keys are flat, and their dots are part of them.
    keySeparator: false,
    nsSeparator: false,
    // React escapes what it draws.
    interpolation: { escapeValue: false },
    react: { useSuspense: false },
  })

export const translate = i18n.t.bind(i18n)

export function findLanguages(files: string[]): LanguageId[] {
  return LANGUAGE_IDS.filter(
    id => id === DEFAULT_LANGUAGE.id || files.some(path => path.endsWith(`/texts.${id}.json`)),
  )
}

async function loadLanguage(language: string, _namespace: string): Promise<Texts> {
  const files = Object.entries(translated).filter(([path]) =>
    path.endsWith(`/texts.${language}.json`),
  )
  return joinTexts(await Promise.all(files.map(([, load]) => load())))
}
