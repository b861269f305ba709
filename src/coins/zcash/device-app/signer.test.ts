import { expect, test } from 'vitest'
import { splitTransaction } from '#coins/bitcoin/bytes/split-transaction.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { getAppConfig } from './app-config.ts'
import { splitShieldedPath } from './shielded-keys.ts'
import { signPayment } from './sign-payment.ts'
import { listBundleParts } from './sign-pczt.ts'

test.each([
  ["m/44'/133'/0'/0/5", undefined],
  ["m/44'/133'/0'/1/0", 'change must be 0 (got "1")'],
  ["44'/133'/0/0/0", 'account must be hardened (got "0")'],
  ["44'/133'/0'/0", 'must have exactly 5 levels'],
])('the private path of %s', (path, refusal) => {
  if (refusal) expect(() => splitShieldedPath(path)).toThrow(refusal)
  else expect(splitShieldedPath(path).orchard).toBe("32'/133'/0'")
})

const source =
  '050000800a27a72630f337540000000070e133000211111111111111111111111111111111111111111111111111111111111111110100000003515151ffffffff2222222222222222222222222222222222222222222222222222222222222222000000000452525252feffffff0270110100000000001976a914333333333333333333333333333333333333333388ac4e61bc00000000001976a914444444444444444444444444444444444444444488ac000000'

test.each([
  ['outputs that are no hexadecimal', { outputScriptHex: 'none' }, 'cannot be read'],
  ['no outputs', { outputScriptHex: '00' }, 'cannot be read'],
  ['a missing key', { associatedKeysets: [] }, 'lengths mismatch'],
])('%s end a payment before the device hears of it', async (_, fault, refusal) => {
  const transport = { send: () => expect.unreachable() } as Partial<DeviceTransport>
  const payment = {
    inputs: [[splitTransaction(source, true), 0] as [ReturnType<typeof splitTransaction>, number]],
    sources: [source],
    associatedKeysets: ["44'/133'/0'/0/0"],
    outputScriptHex: `01${'00'.repeat(8)}0151`,
  }
  const signing = signPayment(transport as DeviceTransport, { ...payment, ...fault })
  await expect(signing).rejects.toThrow(refusal)
})

test('an empty bundle is only its count, and a negative balance has a mark', () => {
  expect(listBundleParts(null)).toEqual([Uint8Array.of(0)])
  const filler = new Proxy({}, { get: (_, name) => (/value$/i.test(String(name)) ? 0 : '') })
  const bundle = { valueBalance: -5, flags: 3, anchor: '', actions: [filler as never] }
  expect(listBundleParts(bundle).at(-1)).toEqual(Uint8Array.of(3, 5, 0, 0, 0, 0, 0, 0, 0, 1))
})

test('the app tells its version', async () => {
  const requests: unknown[] = []
  const answerWith = (...bytes: number[]) => {
    const send = async (...request: unknown[]) => {
      requests.push(request)
      return Uint8Array.of(...bytes, 0x90, 0)
    }
    return getAppConfig({ send } as Partial<DeviceTransport> as DeviceTransport)
  }
  expect(await answerWith(1, 0x38, 2, 10, 4, 0)).toEqual({ version: '2.10.4' })
  expect(requests).toEqual([[0xe0, 0xc4, 0, 0, new Uint8Array()]])
  await expect(answerWith(1, 0x38, 2)).rejects.toThrow('Cannot extract version')
})
