import { expect, it } from 'vitest'
import { createMemberCredentials } from './member-credentials.ts'
import { importTrustchainStoreState, resetTrustchainStore } from './new-member.ts'
import {
  setTrustchain,
  type TrustchainStore,
  trustchainInitialState,
  trustchainStore,
} from './trustchain.slice.ts'

const trustchain = { rootId: 'ab', walletSyncEncryptionKey: 'cd', applicationPath: "m/0'/16'/0'" }
const memberCredentials = createMemberCredentials()
const restore = (stored: unknown) =>
  trustchainStore.reducer(
    trustchainInitialState,
    importTrustchainStoreState(stored as TrustchainStore),
  )

it('keeps what was stored, when its credentials are usable', () => {
  const stored = { trustchain, memberCredentials }
  expect(restore(stored)).toBe(stored)
  for (const damaged of [
    undefined,
    { trustchain },
    { trustchain, memberCredentials: { ...memberCredentials, extra: 1 } },
    { trustchain, memberCredentials: { ...memberCredentials, pubkey: 'AB'.repeat(33) } },
  ]) {
    const { trustchain, memberCredentials } = restore(damaged)
    expect(trustchain).toBeNull()
    expect(memberCredentials?.pubkey).toMatch(/^0[23]/)
  }
})

it('comes back as another member after leaving', () => {
  const joined = trustchainStore.reducer(restore(undefined), setTrustchain(trustchain))
  const left = trustchainStore.reducer(joined, resetTrustchainStore())
  expect(joined.trustchain).toEqual(trustchain)
  expect(left.trustchain).toBeNull()
  expect(left.memberCredentials).not.toEqual(joined.memberCredentials)
})
