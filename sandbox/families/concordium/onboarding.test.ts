import { setTimeout as sleep } from 'node:timers/promises'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { WebSocket } from 'ws'
import {
  openAccount,
  proposeAccount,
  signProposal,
} from '#coins/concordium/onboarding/create-account.ts'
import { leaveIdentityApp, pairIdentityApp } from '#coins/concordium/onboarding/identity-app.ts'
import { openTestWallet, sumOperations, type TestWallet } from '../../test-wallet.ts'
import { chain, identityApp } from '../concordium.ts'

let wallet: TestWallet
beforeAll(async () => {
  wallet = await openTestWallet('concordium')
})
afterAll(async () => {
  await leaveIdentityApp()
  await wallet.sandbox.stop()
})

async function pair() {
  const { uri, approval } = await pairIdentityApp('mainnet')
  void identityApp.pair(uri)
  return approval()
}

/** So many times the answer is that there is none, and nobody has to wait for the next one. */
function delayAccounts(times: number) {
  const { fetch, setTimeout } = globalThis
  let count = 0
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const isHidden = String(request[0]).includes('/keyAccounts/') && count++ < times
    return isHidden ? Response.json([]) : fetch(...request)
  })
  vi.stubGlobal('setTimeout', (job: () => void, time: number) =>
    setTimeout(job, time === 2000 ? 0 : time),
  )
}

it('pairs again after both sides have ended a session at the same moment', async () => {
  await pair()
  // The relay is far away: the wallet hears of the phone's end when its own is half done.
  const { send } = WebSocket.prototype
  vi.spyOn(WebSocket.prototype, 'send').mockImplementation(function (this: WebSocket, ...message) {
    setTimeout(() => send.apply(this, message), 200)
  })
  const left = leaveIdentityApp()
  await sleep(100)
  await Promise.all([left, identityApp.leave()])
  vi.restoreAllMocks()
  expect((await pair()).isOpen()).toBe(true)
  await leaveIdentityApp()
})

it('opens an account for a key of the device, and for no other', async () => {
  const account = (await wallet.scan()).find(({ used }) => !used)
  if (!account) throw new Error('No key is left without an account')

  // The identity app answers with somebody else's key first.
  const session = await pair()
  await expect(proposeAccount(session, account)).rejects.toThrow('ConcordiumForeignCredential')
  expect(session.isOpen()).toBe(true)
  await identityApp.leave()
  await vi.waitFor(() => expect(session.isOpen()).toBe(false))
  await leaveIdentityApp()

  const again = await pair()
  const late = await proposeAccount(again, account)
  const lateSignature = await signProposal(account, late, '')
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 16 * 60_000 })
  const opening = openAccount(account, late, lateSignature)
  await expect(opening).rejects.toMatchObject({ name: 'TransactionExpired' })
  vi.useRealTimers()

  const proposal = await proposeAccount(again, account)
  const signature = await signProposal(account, proposal, '')
  // The chain takes longer than somebody waits, and the proxy refuses what it has already.
  delayAccounts(64)
  await expect(openAccount(account, proposal, signature)).rejects.toThrow(
    'ConcordiumCredentialPending',
  )
  const opened = await openAccount(account, proposal, signature)
  vi.unstubAllGlobals()
  expect(opened).toMatchObject({ id: account.id, freshAddress: proposal.address, used: true })
  expect(await wallet.showAddress(opened)).toMatchObject({ address: proposal.address })

  chain.receive(proposal.address, 75_000_000n)
  const funded = await wallet.restore(await wallet.sync(opened))
  expect(funded.balance.toFixed()).toBe('75000000')
  expect(sumOperations(funded)).toEqual(funded.balance)
  expect(funded).toMatchObject({
    concordiumResources: { isOnboarded: true, credId: proposal.credential.credId },
  })
  // Whoever looks for accounts finds it there, and the next key after it.
  const found = await wallet.scan()
  expect(found.map(({ id, used }) => [id, used])).toContainEqual([account.id, true])
  expect(found.at(-1)?.used).toBe(false)
})
