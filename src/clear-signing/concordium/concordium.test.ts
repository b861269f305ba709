import { expect, test } from 'vitest'
import { NetworkDown, TalisoAPI4xx, TalisoAPI5xx } from '#core/network/network-errors.ts'
import type { ContextInput } from '../core/context-input.ts'
import { readSigningServicesConfig, type ServiceRequest } from '../core/signing-services.ts'
import { createConcordiumContextModule } from './concordium.ts'

const input: ContextInput = {
  publicKey: 'key',
  address: 'account',
  network: 'mainnet',
  deviceModelId: 'tavro',
  challenge: 'c0ffee',
}
const proof = { signedDescriptor: 'aa', keyId: 'any', keyUsage: 'trusted_name' }

function load(changes: ContextInput, answer: () => unknown = () => proof) {
  const ask = async ({ path }: ServiceRequest) => {
    if (path[0] === 'certificates')
      return [{ descriptor: { data: 'ce', signatures: { prod: 'ab' } } }]
    expect(path).toEqual(['v2', 'concordium', 'owner', 'key', 'account'])
    return answer()
  }
  const module = createConcordiumContextModule(readSigningServicesConfig(), ask)
  return module.getContexts({ ...input, ...changes }, ['CONCORDIUM_ACCOUNT_OWNERSHIP'])
}

test('the device gets a proof that an account is its own', async () => {
  const certificate = { keyUsageNumber: 4, payload: Uint8Array.of(0xce, 0x15, 1, 0xab) }
  expect(await load({})).toEqual([
    { type: 'CONCORDIUM_ACCOUNT_OWNERSHIP', payload: 'aa', certificate },
  ])
  expect(await load({ network: 'devnet' })).toEqual([])
  expect(await load({ challenge: '' })).toEqual([])
})

const source = '[ContextModule] HttpAccountOwnershipDataSource'
test.each([
  [new TalisoAPI4xx('not yours', { status: 404 }), 'verification_failed', 'not yours'],
  [new TalisoAPI5xx('asleep', { status: 503 }), 'service_unavailable', 'backend 503: asleep'],
  [new NetworkDown(), 'service_unavailable', 'Failed to fetch account ownership descriptor'],
  [undefined, 'service_unavailable', 'unexpected empty response'],
])('%s: %s', async (failure, code, text) => {
  const answer = () => {
    if (failure) throw failure
  }
  const message = code === 'verification_failed' ? text : `${source}: ${text}`
  expect(await load({}, answer)).toMatchObject([{ type: 'ERROR', error: { code, message } }])
})
