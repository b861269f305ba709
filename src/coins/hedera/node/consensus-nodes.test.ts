import { afterEach, expect, test, vi } from 'vitest'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { hederaConfigDefaults } from '../config.ts'
import { chooseNode, fetchNodes } from './consensus-nodes.ts'

afterEach(() => vi.unstubAllGlobals())

test('a transaction names a node that answers, though the network tells no address', async () => {
  const accounts = ['0.0.3', '0.0.99', '0.0.4']
  fetchNodes.hydrate(
    'nodes',
    accounts.map((node_account_id, node_id) => ({ node_id, node_account_id })),
  )
  const asked: string[] = []
  vi.stubGlobal('fetch', async (url: string) => {
    const { host } = new URL(url)
    asked.push(host)
    return new Response('', { status: host.startsWith('node00') ? 503 : 415 })
  })
  // The silent one comes first.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const config = async () => hederaConfigDefaults.config_currency_hedera
  expect(await chooseNode({ ...createCoinApiContext('hedera'), config })).toBe('0.0.4')
  expect(asked).toEqual(['node00.swirldslabs.com', 'node01-00-grpc.swirlds.com'])

  chooseNode.reset()
  vi.stubGlobal('fetch', async () => new Response('', { status: 503 }))
  await expect(chooseNode({ ...createCoinApiContext('hedera'), config })).rejects.toMatchObject({
    name: 'NetworkDown',
  })
})
