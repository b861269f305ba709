import { afterEach, expect, test, vi } from 'vitest'
import { openTestWallet } from './test-wallet.ts'

afterEach(() => vi.unstubAllGlobals())

// What a node calls its chain, and what one of another chain would say.
test.each([
  ['solana', '5eykt4UsFv8P8NJdTREpY1vzqKqZKvdp', 'EtWTRABZaYq6iMfeYKouRu166VU2xqa1'],
  ['aptos', '"chain_id":1', '"chain_id":2'],
  ['sui', 'mainnet', 'testnet'],
  ['near', 'mainnet', 'testnet'],
  ['stellar', 'Public Global Stellar Network', 'Test SDF Network'],
  ['tezos', 'mainnet', 'ghostnet'],
  ['algorand', 'mainnet-v1.0', 'testnet-v1.0'],
  ['polkadot', '"polkadot"', '"statemint"'],
  ['mina', 'mainnet', 'testnet'],
  ['casper', '"casper"', '"casper-test"'],
  ['ripple', '"network_id":0', '"network_id":1'],
  ['vechain', 'e7ec1b4a', 'b20bb127'],
  ['tron', '2b6653dc', 'cd8690dc'],
  ['cosmos', 'cosmoshub-4', 'theta-testnet-001'],
  ['multiversx', '"erd_chain_id":"1"', '"erd_chain_id":"D"'],
  ['injective', 'injective-1', 'injective-888'],
  ['ton', '"global_id":-239', '"global_id":-3'],
  ['cardano', '"address":"01', '"address":"00'],
  ['stacks', 'SP000000000000000000002Q6VF78', 'ST000000000000000000002AMW42H'],
  [
    'concordium',
    '9dd9ca4d19e9393877d2c44b70f89acbfc0883c2243e5eeaecc0d1cd0503f478',
    '4221332d34e1694168c2a0c0b3fd0f273809612cb13d000d5c2e00e85f50f796',
  ],
])('%s: a node of another chain is not believed', async (currencyId, own, other) => {
  const wallet = await openTestWallet(currencyId)
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) => {
    const response = await fetch(...request)
    // Byte by byte: not every answer is text.
    const body = Buffer.from(await response.arrayBuffer()).toString('latin1')
    return new Response(Buffer.from(body.replaceAll(own, other), 'latin1'), response)
  })
  await expect(wallet.scan()).rejects.toMatchObject({ name: 'WrongChainNode' })
  await wallet.sandbox.stop()
})

test.each([
  ['cannot tell', { headers: { 'grpc-status': '12' } }],
  ['may not tell', { status: 404 }],
])('sui: a node that %s its chain is used all the same', async (_what, answer) => {
  const wallet = await openTestWallet('sui')
  const { fetch } = globalThis
  vi.stubGlobal('fetch', async (...request: Parameters<typeof fetch>) =>
    String(request[0]).endsWith('/GetServiceInfo') ? new Response(null, answer) : fetch(...request),
  )
  expect(await wallet.scan()).not.toEqual([])
  await wallet.sandbox.stop()
})
