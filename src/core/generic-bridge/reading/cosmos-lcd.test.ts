import { afterEach, expect, test, vi } from 'vitest'
import { askWholeLcdList, lcdDelegations, readLcdRedelegations } from './cosmos-lcd.ts'

afterEach(() => void vi.unstubAllGlobals())

/** Pages by their keys; the first one has none. */
function answer(pages: Record<string, object>) {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (request: string | URL | Request) => {
    const url = new URL(request instanceof Request ? request.url : request)
    asked.push(url.pathname)
    return Response.json(pages[url.searchParams.get('pagination.key') ?? ''])
  })
  return asked
}

const page = (validator: string, next_key: string | null, amount = '9007199254740993') => ({
  delegation_responses: [
    {
      delegation: { validator_address: validator },
      balance: { denom: 'uatom', amount },
    },
  ],
  pagination: { next_key },
})

test('reads a list to its end, and no page twice', async () => {
  const read = () => askWholeLcdList('http://lcd.test/', lcdDelegations, '/delegations/me')
  answer({ '': page('a', 'x+/='), 'x+/=': page('b', null) })
  const amount = 9007199254740993n
  expect(await read()).toEqual([
    { validatorAddress: 'a', denom: 'uatom', amount },
    { validatorAddress: 'b', denom: 'uatom', amount },
  ])
  answer({ '': page('a', 'x'), x: page('b', 'x') })
  await expect(read()).rejects.toThrow('served twice')
  // What is no list, or no amount, says nothing about stakes.
  for (const odd of [{ code: 5, message: 'not ready' }, page('a', null, 'NaN')]) {
    answer({ '': odd })
    await expect(read()).rejects.toThrow()
  }
})

test('tells what was moved, and until when it has to stay', async () => {
  const redelegation = { validator_src_address: 'a', validator_dst_address: 'b' }
  const completion_time = '2027-02-01T10:00:00Z'
  const entries = [{ redelegation_entry: { completion_time }, balance: '5' }]
  const asked = answer({ '': { redelegation_responses: [{ redelegation, entries }] } })
  const [move] = await readLcdRedelegations('http://lcd.test', 'me', 10n)
  expect(asked).toEqual(['/cosmos/staking/v1beta1/delegators/me/redelegations'])
  expect(move?.amount.toFixed()).toBe('50')
  expect(move).toMatchObject({
    validatorSrcAddress: 'a',
    validatorDstAddress: 'b',
    completionDate: new Date(completion_time),
  })
})
