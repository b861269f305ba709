import { afterEach, expect, test, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { emulatorRoutes } from '#device/transports/emulator-protocol.ts'
import { loadFamilies } from './load-families.ts'
import { goOnWithPerhapsSent } from './test-roads.ts'
import { openTestWallet } from './test-wallet.ts'

const deviceRoutes: string[] = Object.values(emulatorRoutes)

/** Its payments are sent until the network has told what became of them. */
const patient = 'internet_computer'
const roads = [...(await loadFamilies())].flatMap(([family, { road = [] }]) =>
  family === patient ? [] : [road].flat().slice(0, 1),
)

afterEach(() => vi.unstubAllGlobals())

test.each(roads)(
  '$currencyId: a payment without a word may have been made, and is sent once',
  async road => {
    const wallet = await openTestWallet(road.currencyId)
    const account = (await wallet.scan()).find(({ balance }) => balance.gt(0))
    if (!account) throw new Error('The sandbox gives the device no money')
    const { magnitude = 0 } = wallet.currency.units[0] ?? {}
    const amount = new BigNumber(road.amount).shiftedBy(magnitude)
    const signedOperation = await wallet.sign(
      account,
      await wallet.prepare(account, { ...road, amount }),
    )

    const { fetch, setTimeout } = globalThis
    // Nobody waits for the next try.
    vi.stubGlobal('setTimeout', (run: () => void, time = 0, ...args: []) =>
      setTimeout(run, time > 5000 ? time : 0, ...args),
    )
    const broadcast = () => wallet.bridge.broadcast({ account, signedOperation })
    // It never arrives, and nobody may say that it was sent.
    vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) =>
      init?.method === 'GET' ? fetch(input, init) : Response.json({}),
    )
    await expect(broadcast()).rejects.toMatchObject({ name: 'MaybeSent' })

    vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
      const answer = await fetch(input, init)
      return init?.method === 'GET' ? answer : new Response(null, { headers: answer.headers })
    })
    const send = () => broadcast().catch(goOnWithPerhapsSent)
    expect((await send()).hash).toBeTruthy()

    // Of all that is sent in vain at first, only the payment is not sent again.
    const tries = new Map<string, number>()
    vi.stubGlobal('fetch', async (input: RequestInfo | URL, init?: RequestInit) => {
      if (!init?.body || deviceRoutes.includes(new URL(String(input)).pathname))
        return fetch(input, init)
      const request = `${input} ${await new Response(init?.body).text()}`
      const count = (tries.get(request) ?? 0) + 1
      tries.set(request, count)
      const answer = await fetch(input, init)
      return count > 1 ? answer : new Response('', { status: 503 })
    })
    await send()
    expect([...tries.values()].filter(count => count === 1)).toHaveLength(1)
    await wallet.sandbox.stop()
  },
)
