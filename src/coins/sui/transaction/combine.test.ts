import { expect, test } from 'vitest'
import { readSignedForm } from './combine.ts'

test('a signed transaction tells where its signature begins', () => {
  expect(readSignedForm('0003abcsig')).toEqual({ transactionBlock: 'abc', signature: 'sig' })
  expect(() => readSignedForm('zz03abcsig')).toThrow('invalid serialized transaction')
  expect(() => readSignedForm('0003a')).toThrow('invalid serialized transaction')
})
