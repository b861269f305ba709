import { expect, test } from 'vitest'
import { fieldKeyOf, unseal } from './field-encryption.ts'

test('opens what was sealed in January 2027: otherwise everybody with a password is locked out', async () => {
  const sealed = Buffer.from(
    '"sealed:10:_hywZ4V2DF4PN-Nsakz55Q:qickzh4BoCBTtpOe:x6o52ktLPtIclhTFP_7CelMP"',
  )
  const key = await fieldKeyOf(sealed, 'Zoë’s password')
  expect(Buffer.from(unseal(key, 'accounts', sealed)).toString()).toBe('[]')
})
