import { bytesToHex } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { describe, expect, it } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { redactSecrets, sanitizeLogMessage } from './log-text.ts'

describe('sanitizeLogMessage', () => {
  it.each([
    ['Cannot read "user@mail.example" (42).', 'Cannot read "[id]" ([n]).'],
    ['ENOENT /home/ada/app.json', 'ENOENT [id]'],
    [`${'A_'.repeat(20)} ${'ab'.repeat(20)}`, `${'A_'.repeat(20)} [id]`],
    ['word '.repeat(100), `${'word '.repeat(60)}…`],
  ])('%j becomes %j', (text, expected) => {
    expect(sanitizeLogMessage(text)).toBe(expected)
  })
})

describe('redactSecrets', () => {
  const key = HDKey.fromMasterSeed(new Uint8Array(32).fill(7))

  it('leaves no key in what it gives, wherever it stands', () => {
    const hex = bytesToHex(key.privateKey as Uint8Array)
    const viewingKey = `uview1${'qpzry9x8gf2tvdw0s3jn54khce6mua7l'.repeat(4)}`
    const login = 'eyJhbGciOiJFUzI1NiJ9.eyJzdWIiOiIwMmFiIn0.c2ln_bmF0-dXJl'
    const secrets = [key.privateExtendedKey, key.publicExtendedKey, hex, viewingKey, login]
    const data = {
      message: `signing with ${secrets.join(' and ')}.`,
      nested: [{ id: `js:2:bitcoin:${key.publicExtendedKey}:` }],
      error: new Error(`password=hunter2 for 0x${hex}`),
      bytes: key.privateKey,
      pin: 1234,
      userPassword: { hint: 'blue' },
    }
    const text = JSON.stringify(redactSecrets(data))
    for (const secret of [...secrets, 'hunter2', '1234', 'blue']) expect(text).not.toContain(secret)
    expect(text).toContain('js:2:bitcoin:')
  })

  it('keeps what helps support', () => {
    const cyclic: Record<string, unknown> = {
      address: '0xdAC17F958D2ee523a2206206994597C13D831ec7',
      amount: new BigNumber(5),
      height: 7n,
    }
    cyclic.self = cyclic
    expect(redactSecrets(cyclic)).toEqual({ ...cyclic, height: '7', self: '[Circular]' })
  })
})
