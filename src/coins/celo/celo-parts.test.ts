import { keccak256, SigningKey, Transaction, Wallet } from 'ethers'
import { type Hex, zeroAddress } from 'viem'
import { expect, test, vi } from 'vitest'
import type { EvmIntent } from '#coins/evm/intent.ts'
import { fakeAppSession } from '#coins/evm/testing/fake-app-session.ts'
import { explainHistory } from './history/explain-history.ts'
import { getCoreContracts } from './node/contracts.ts'
import { createCeloSigner } from './signer.ts'
import { buildCeloStakingCall } from './staking/staking-call.ts'
import { findNeighbours } from './staking/vote-neighbours.ts'
import { combineCeloTransaction } from './transaction/combine.ts'

test('a group finds its place among the others by its new votes', () => {
  const [a, b, c] = ['0xAa', '0xBb', '0xCc'] as Hex[]
  const groups = [
    { address: a, votes: 30n },
    { address: b, votes: 10n },
    { address: c, votes: 20n },
  ] as { address: Hex; votes: bigint }[]
  const find = (group: string, change: bigint) =>
    Object.values(findNeighbours(groups, group, change))
  expect(find('0xbb', 5n)).toEqual([zeroAddress, c])
  // Behind those that have as many.
  expect(find('0xbb', 10n)).toEqual([c, a])
  expect(find('0xbb', 100n)).toEqual([a, zeroAddress])
  // More than it has
  expect(find('0xaa', -99n)).toEqual([zeroAddress, b])
  expect(Object.values(findNeighbours([], '0xaa', 1n))).toEqual([zeroAddress, zeroAddress])
})

test('coins are not locked in a contract that only the node knows', async () => {
  const [registered, other] = ['0x6cc083aed9e3ebe302a6336dbc7c921c9f03349e', Wallet.createRandom()]
  const lockIn = (contract: string) => {
    getCoreContracts.reset()
    const node = { call: async () => `0x${contract.slice(2).padStart(64, '0')}` }
    const intent = { type: 'celo.lock', amount: 5n } as EvmIntent
    return buildCeloStakingCall(node, intent).finally(getCoreContracts.reset)
  }
  expect((await lockIn(registered)).to.toLowerCase()).toBe(registered)
  await expect(lockIn(other.address)).rejects.toThrow('unknown contract for lockedGold')
})

test("what moved as the coin's own token is told once, as coins", async () => {
  const celo = '0x471EcE3750Da237f93B8E339c536989b8978a438'
  const [me, other, lockedGold] = ['0x1', '0x2', '0x3'] as const
  const config = { nativeContracts: [celo.toLowerCase()] } as never
  const contracts = { accounts: '0x5', election: '0x4', lockedGold } as const
  const received = (hash: string, from: string, asset: object, failed = false) => {
    const tx = { hash, feesPayer: other, failed }
    return { type: 'IN', value: 5n, senders: [from], recipients: [me], asset, tx } as never
  }
  const [coins, token] = [{ type: 'native' }, { type: 'erc20', assetReference: celo }]
  const dollars = { type: 'erc20', assetReference: '0x6' }
  const items = [
    received('a', other, token),
    // Some explorers list the same movement in both forms.
    received('b', other, coins),
    received('b', other, token),
    // Unlocked coins were in the balance all along.
    received('c', lockedGold, token),
    // The tokens that a failed transaction moved were its fee.
    received('d', other, dollars, true),
  ]
  const told = await explainHistory({ config, logger: () => {} } as never, contracts, me, items)
  expect(told.map(({ tx, asset }) => [tx.hash, asset, tx.failed])).toEqual([
    ['a', coins, false],
    ['b', coins, false],
    ['d', dollars, false],
  ])
})

test('a payment that the node does not tell of stays, and is asked for again', async () => {
  vi.stubGlobal('fetch', async () => Response.json({}, { status: 403 }))
  const [me, other] = ['0x1', '0x2'] as const
  const config = {
    chainId: 42220,
    name: 'Celo',
    node: { type: 'external', uri: 'http://celo.test' },
  }
  const contracts = { accounts: '0x5', election: '0x4', lockedGold: '0x3' } as const
  const tx = { hash: `0x${'a'.repeat(64)}`, feesPayer: me, failed: false }
  const asset = { type: 'native' }
  const paid = { type: 'OUT', value: 5n, senders: [me], recipients: [other], asset, tx } as never
  const told = await explainHistory({ config, logger: () => {} } as never, contracts, me, [paid])
  expect(told).toEqual([{ ...(paid as object), isUnfinished: true }])
  vi.unstubAllGlobals()
})

test.each([
  ['1.6.9', 'UpdateYourApp'],
  ['1.7.0', 'TransportStatusError'],
])('app %s that refuses the address: %s', async (version, name) => {
  const configuration = Uint8Array.of(0, ...version.split('.').map(Number))
  const session = fakeAppSession(({ ins }) => (ins === 0x06 ? configuration : 0x6a15))
  const refused = createCeloSigner(session).getAddress("44'/52752'/0'/0/0")
  await expect(refused).rejects.toMatchObject({ name })
})

test("a signature must be the device's own", async () => {
  const unsigned = '0x02e182a4ec80010a82520894765de816845861e75a25fca122bb6898b8b1282a0580c0'
  const [owner, other] = [Wallet.createRandom(), Wallet.createRandom()]
  const signature = owner.signingKey.sign(keccak256(unsigned)).serialized
  const combine = (signatures: string[], { publicKey }: { publicKey: string } = owner) =>
    combineCeloTransaction(unsigned, signatures, SigningKey.computePublicKey(publicKey, false))
  expect(Transaction.from(await combine([signature])).from).toBe(owner.address)
  await expect(combine([signature], other)).rejects.toThrow("the recovered address doesn't match")
  await expect(combine([signature.slice(0, 130)])).rejects.toThrow('must encode r, s and v')
  await expect(combine([signature, signature])).rejects.toThrow('got 2')
})
