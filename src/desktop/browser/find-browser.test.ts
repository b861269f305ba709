import { basename, dirname } from 'node:path'
import { expect, test } from 'vitest'
import { findBrowser } from './find-browser.mjs'

test('a path or name that leads nowhere is told, and one of a program is taken', () => {
  const program = process.execPath
  const find = (chosen: string) => findBrowser({ CHROMIUM_PATH: chosen, PATH: dirname(program) })
  expect(() => find('/opt/chrom')).toThrow('CHROMIUM_PATH names /opt/chrom')
  expect(() => find('chrom')).toThrow('CHROMIUM_PATH names chrom')
  expect(find(basename(program))).toBe(program)
  expect(find(program)).toBe(program)
})
