// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import { createInstance } from 'i18next'
import type { PropsWithChildren } from 'react'
import { I18nextProvider } from 'react-i18next'
import { expect, test, vi } from 'vitest'
import { useTranslation } from './use-translation.ts'

test('translates below a provider and fails without one', async () => {
  const i18n = createInstance()
  await i18n.init({ lng: 'en', resources: { en: { translation: { hello: 'Hello' } } } })
  const wrapper = ({ children }: PropsWithChildren) => (
    <I18nextProvider i18n={i18n}>{children}</I18nextProvider>
  )
  expect(renderHook(() => useTranslation(), { wrapper }).result.current.t('hello')).toBe('Hello')

  vi.spyOn(console, 'error').mockImplementation(() => {})
  expect(() => renderHook(() => useTranslation())).toThrow(/outside of an <I18nProvider>/)
  vi.restoreAllMocks()
})
