import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { testToken } from './account-fixtures.ts'
import {
  decodeAccountId,
  decodeTokenAccountId,
  encodeAccountId,
  encodeTokenAccountId,
  parseAccountId,
  safeParseAccountId,
} from './account-id.ts'

describe('account ids', () => {
  const text = fc.string({ minLength: 1 }).filter(value => !value.includes('~!'))

  it('hold any parts', () => {
    const parts = fc.record(
      {
        type: text,
        version: text,
        currencyId: text,
        xpubOrAddress: text,
        derivationMode: fc.constantFrom('', 'native_segwit'),
        customData: text,
      },
      { requiredKeys: ['type', 'version', 'currencyId', 'xpubOrAddress', 'derivationMode'] },
    )
    fc.assert(
      fc.property(parts, value => {
        expect(decodeAccountId(encodeAccountId(value))).toEqual(value)
      }),
    )
  })

  it('hold any token', () => {
    fc.assert(
      fc.property(text, tokenId => {
        const id = encodeTokenAccountId('js:2:ethereum:0xab:', { id: tokenId })
        expect(id.match(/\+/g)).toHaveLength(1)
        expect(id).not.toMatch(/[-_]/)
        expect(decodeTokenAccountId(id)).toEqual({ accountId: 'js:2:ethereum:0xab:', tokenId })
      }),
    )
  })

  it('are written as stored files have them', () => {
    const id = encodeAccountId({
      type: 'js',
      version: '2',
      currencyId: 'near',
      xpubOrAddress: 'a:b',
      derivationMode: '',
    })
    expect(id).toBe('js:2:near:a~!colons!~b:')
    expect(encodeTokenAccountId(id, testToken)).toBe(
      `${id}+ethereum%2Ferc20%2Ftest~!underscore!~token~!dash!~1`,
    )
  })

  it.each(['', 'js:2:bitcoin', 'js:2:bitcoin::', 'js:2:bitcoin:xpub:+', 'js:2:bitcoin:xpub:+a+b'])(
    'refuses %j',
    invalid => {
      expect(() => parseAccountId(invalid)).toThrow()
      expect(safeParseAccountId(invalid)).toBeUndefined()
    },
  )
})
