import { expect, test } from 'vitest'
import { findBrowser } from './find-browser.mjs'

test('a path that leads nowhere is told, and a name or an existing file is taken', () => {
  const find = (path: string) => findBrowser({ CHROMIUM_PATH: path })
  expect(() => find('/opt/chrom')).toThrow('CHROMIUM_PATH names /opt/chrom')
  expect(find('chromium')).toBe('chromium')
  expect(find(process.execPath)).toBe(process.execPath)
})
