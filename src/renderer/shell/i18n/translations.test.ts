import { expect, it } from 'vitest'
import { i18n, translate } from './translations.ts'

it('reads flat keys, and falls back to English', async () => {
  expect(translate('common.cancel')).toBe('Cancel')
  await i18n.changeLanguage('fr')
  expect(i18n.language).toBe('fr')
  expect(translate('common.cancel')).toBe('Cancel')
})
