import { expect, it } from 'vitest'
import {
  isValidContactName,
  parseAddressLabel,
  parseContactName,
  toShownName,
  validateAddressLabel,
  validateContactName,
} from './name-rules.ts'

const names = ['Me', 'Ann Lee']
it.each([
  ['  ann LEE\t', 'DuplicateContactNameError'],
  ['Zoë', 'InvalidContactNameError'],
  ['Zoe\u0308', 'InvalidContactNameError'],
  ['Ann\tLee', 'InvalidContactNameError'],
  ['x'.repeat(33), 'InvalidContactNameError'],
  ['x'.repeat(32), null],
  [' Ann  Lee ', null],
  ['--', null],
])('names: "%s" gives %s', (name, error) => {
  expect(validateContactName(name, names)).toBe(error)
  expect(isValidContactName(name, names)).toBe(error === null)
  if (error)
    expect(() => parseContactName(name, names)).toThrow(expect.objectContaining({ name: error }))
  else expect(parseContactName(name, names)).toBe(name.trim())
})

it.each([
  [' MAIN ', 'DuplicateContactAddressLabelError'],
  ['é'.repeat(40), 'ContactAddressLabelTooLongError'],
  ['x'.repeat(33), 'ContactAddressLabelTooLongError'],
  ['Épargne', 'InvalidContactAddressLabelError'],
  [' -- ', 'InvalidContactAddressLabelError'],
  ['#1', null],
])('labels: "%s" gives %s', (label, error) => {
  expect(validateAddressLabel(label, ['Main'])).toBe(error)
  if (error)
    expect(() => parseAddressLabel(label, ['Main'])).toThrow(
      expect.objectContaining({ name: error }),
    )
})

it('takes spaces for nothing typed yet', () => {
  expect([validateContactName('  '), validateAddressLabel('  ')]).toEqual([null, null])
  expect(isValidContactName('  ')).toBe(false)
  expect(() => parseContactName('  ')).toThrow('Expected letters, spaces, or digits')
  expect(() => parseAddressLabel('  ')).toThrow()
})

it.each([
  ['Ann Lee', 'Ann Lee'],
  ['\u0410nn', '?nn'],
  ['Ann\u200b', 'Ann?'],
  ['\u202e0x12\nAnn', '?0x12?Ann'],
  [`Ann${' '.repeat(40)}Bob`, 'Ann'],
  ['', '?'],
])('shows the name "%s" of another installation as "%s"', (name, shown) => {
  expect(toShownName(name)).toBe(shown)
})
