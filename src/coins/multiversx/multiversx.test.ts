import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { multiversxApi } from './coin-api.ts'
import { toChainOperations } from './history/chain-operations.ts'

const address = 'erd1af9xcclzn3fq40h42pa3xtk9lx25wa4wh6l8hyjzrm4xj9zx6gkq38dn52'
const context: CoinApiContext = {
  currencyId: 'multiversx',
  config: async () => ({ apiEndpoint: 'http://api', delegationApiEndpoint: 'http://providers' }),
  logger: () => undefined,
}

let answer: (url: URL) => Response

beforeEach(() => {
  vi.stubGlobal('fetch', async (input: RequestInfo | URL) => {
    const url = new URL(String(input))
    const isAboutChain = url.pathname === '/network/config'
    return isAboutChain ? Response.json({ data: { config: { erd_chain_id: '1' } } }) : answer(url)
  })
})
afterEach(() => vi.unstubAllGlobals())

test.each([
  [address, true],
  [address.toUpperCase(), false],
  [address.replace('af9', 'af8'), false],
  ['erd1qqqq', false],
  ['cosmos1clpqr4nrk4khgkxj78fcwwh6dl3uw4epsluffn', false],
])('%s is an address: %s', (text, isValid) => {
  expect(multiversxApi.validateAddress(context, text)).toBe(isValid)
})

test('a history goes on behind the last place that the service counts to', async () => {
  const asked: string[] = []
  const page = Array.from({ length: 50 }, (_, index) => ({
    txHash: `${index}`,
    nonce: index,
    round: 1000 - index,
    timestamp: 5000 - index,
    sender: address,
    receiver: address,
    value: '0',
    status: 'success',
  }))
  answer = ({ searchParams }) => {
    asked.push(`${searchParams.get('from')} ${searchParams.get('before')}`)
    return Response.json(page)
  }
  const read = async (cursor: string, minHeight = 0) =>
    (await multiversxApi.listOperations(context, address, { cursor, minHeight })).next
  expect(await read('0')).toBe('50')
  expect(await read('9900')).toBe('9950')
  expect(await read('9950')).toBe('0 4952')
  expect(await read('50 4999')).toBe('100 4999')
  expect(asked).toEqual(['0 null', '9900 null', '9950 null', '50 4999'])
  await expect(read('9950 4952')).rejects.toThrow('cannot move past the API result window')
  // What is older is known already.
  expect(await read('0', 960)).toBeUndefined()
})

const [relayer, friend] = ['erd1relayer', 'erd1friend']
const payment = { txHash: 'a', nonce: 1n, round: 7, timestamp: 5, status: 'success', fee: 9n }

test('a fee that somebody else has paid is not the account’s', () => {
  const record = { ...payment, sender: address, receiver: friend, relayer, value: 20n }
  const operations = toOperations(toChainOperations(record, address), {
    id: 'account',
    freshAddress: address,
  })
  expect(operations.map(({ type, value }) => [type, value.toNumber()])).toEqual([['OUT', 20]])
})

test.each([
  [400, 'transaction generation failed: lowerNonceInTx: true', 'UsedNonceError'],
  [500, 'transaction generation failed: insufficient funds', 'Error'],
  [503, 'Service Unavailable', 'TalisoAPI5xx'],
])('status %i with "%s" means %s', async (status, message, name) => {
  answer = () => Response.json({ error: message, code: 'internal_issue' }, { status })
  await expect(multiversxApi.broadcast(context, '{}')).rejects.toMatchObject({ name })
})
