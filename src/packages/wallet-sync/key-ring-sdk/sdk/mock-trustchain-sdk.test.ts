import { expect, it, vi } from 'vitest'
import { createMemberCredentials } from '../store/member-credentials.ts'
import { createTrustchainSDK } from './create-trustchain-sdk.ts'

it('plays a key ring of two without network and device', async () => {
  const afterRotation = vi.fn(async () => {})
  const install = async (name: string) => {
    const context = { applicationId: 16, name, apiBaseUrl: '' }
    const lifecycle = { onTrustchainRotation: async () => afterRotation }
    const sdk = createTrustchainSDK(true, context, vi.fn(), lifecycle)
    const credentials = await sdk.initMemberCredentials()
    return { sdk, credentials, ...(await sdk.getOrCreateTrustchain('', credentials)) }
  }
  const [first, second] = [await install('First'), await install('Second')]
  expect([first.type, second.type]).toEqual(['created', 'updated'])
  const { sdk, credentials, trustchain } = first
  expect(trustchain).toEqual({
    rootId: expect.stringMatching(/^mock-root-id/),
    walletSyncEncryptionKey: `${'0'.repeat(63)}1`,
    applicationPath: "m/0'/16'/0'",
  })
  const ids = (await sdk.getMembers(trustchain, credentials)).map(({ id }) => id)
  const gone = { id: second.credentials.pubkey }
  const rotated = await sdk.removeMember('', trustchain, credentials, gone, undefined, ids)
  expect(afterRotation).toHaveBeenCalledWith(rotated)
  expect(rotated.applicationPath).toBe("m/0'/16'/1'")
  await expect(second.sdk.getMembers(trustchain, second.credentials)).rejects.toMatchObject({
    name: 'TrustchainEjected',
  })
  const real = { ...trustchain, rootId: 'ab' }
  await expect(sdk.getMembers(real, credentials)).rejects.toThrow('must be the mocked trustchain')
  await expect(sdk.getMembers(trustchain, createMemberCredentials())).rejects.toThrow(
    'must be the mocked memberCredentials',
  )
})
