import { expect, test } from 'vitest'
import { DEVICE_LANGUAGE_IDS, type DeviceLanguage } from '#core/device-models/device-languages.ts'
import { LANGUAGES } from '#renderer/shell/i18n/languages.ts'
import { planLanguage } from './plan-language.ts'

const old = ['english', 'french']
const withThai = [...old, 'thai']

test.each<[string, keyof typeof LANGUAGES, DeviceLanguage, string[], boolean, string]>([
  ['nothing for English', 'ja', 'english', withThai, false, 'nothing'],
  ['the previous language', 'ja', 'french', withThai, false, 'install-previous french'],
  ['a question when the app speaks a new one', 'th', 'french', withThai, false, 'ask thai'],
  ['the new one when the user wants it', 'th', 'french', withThai, true, 'install-new thai'],
  ['no question without the new one', 'th', 'french', old, false, 'install-previous french'],
  ['no question for one that it had', 'fr', 'english', withThai, false, 'nothing'],
])('an updated device gets %s', (_case, app, before, newLanguages, confirmedPrompt, expected) => {
  const plan = planLanguage({
    appLanguage: LANGUAGES[app],
    before: { languageId: DEVICE_LANGUAGE_IDS[before] },
    after: { languageId: DEVICE_LANGUAGE_IDS.english },
    oldLanguages: old,
    newLanguages,
    confirmedPrompt,
  })
  expect(Object.values(plan).join(' ')).toBe(expected)
})
