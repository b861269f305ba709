import { hmac } from '@noble/hashes/hmac.js'
import { sha256, sha512 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { createBase58check } from '@scure/base'
import { expect, test } from 'vitest'
import { answerTweakAdd } from './tweak-add-worker.ts'

// Parents with a child that needs no private key, from the test vectors of BIP 32.
test.each([
  [
    'xpub68Gmy5EdvgibQVfPdqkBBCHxA5htiqg55crXYuXoQRKfDBFA1WEjWgP6LHhwBZeNK1VTsfTFUHCdrfp1bgwQ9xv5ski8PX9rL2dZXvgGDnw',
    1,
    'xpub6ASuArnXKPbfEwhqN6e3mwBcDTgzisQN1wXN9BJcM47sSikHjJf3UFHKkNAWbWMiGj7Wf5uMash7SyYq527Hqck2AxYysAA7xmALppuCkwQ',
  ],
  [
    'xpub6FHa3pjLCk84BayeJxFW2SP4XRrFd1JYnxeLeU8EqN3vDfZmbqBqaGJAyiLjTAwm6ZLRQUMv1ZACTj37sR62cfN7fe5JnJ7dh8zL4fiyLHV',
    1_000_000_000,
    'xpub6H1LXWLaKsWFhvm6RVpEL9P4KfRZSW7abD2ttkWP3SSQvnyA8FSVqNTEcYFgJS2UaFcxupHiYkro49S8yGasTvXEYBVPamhGW6cFJodrTHy',
  ],
  [
    'xpub661MyMwAqRbcFW31YEwpkMuc5THy2PSt5bDMsktWQcFF8syAmRUapSCGu8ED9W6oDMSgv6Zz8idoc4a6mr8BDzTJY47LJhkJ8UB7WEGuduB',
    0,
    'xpub69H7F5d8KSRgmmdJg2KhpAK8SR3DjMwAdkxj3ZuxV27CprR9LgpeyGmXUbC6wb7ERfvrnKZjXoUmmDznezpbZb7ap6r1D3tgFxHmwMkQTPH',
  ],
])('%s has the child %i', (parent, index, child) => {
  const { chainCode, publicKey } = parse(parent)
  const position = new Uint8Array(4)
  new DataView(position.buffer).setUint32(0, index)
  const tweak = hmac(sha512, chainCode, concatBytes(publicKey, position)).subarray(0, 32)
  const request = { id: 7, publicKey: bytesToHex(publicKey), tweak: bytesToHex(tweak) }
  expect(answerTweakAdd(request)).toEqual({ id: 7, response: bytesToHex(parse(child).publicKey) })
})

test('the worker answers when it has nothing to add, and when it cannot', () => {
  const publicKey = `02${'79be667ef9dcbbac55a06295ce870b07029bfcdb2dce28d959f2815b16f81798'}`
  const order = 'fffffffffffffffffffffffffffffffebaaedce6af48a03bbfd25e8cd0364141'
  expect(answerTweakAdd({ id: 1 })).toEqual({ id: 1, response: 'pong' })
  expect(answerTweakAdd({ id: 2, publicKey, tweak: order })).toHaveProperty('error')
  expect(answerTweakAdd({ id: 3, publicKey: 'zz', tweak: order })).toHaveProperty('error')
})

function parse(extendedKey: string) {
  const bytes = createBase58check(sha256).decode(extendedKey)
  return { chainCode: bytes.subarray(13, 45), publicKey: bytes.subarray(45) }
}
