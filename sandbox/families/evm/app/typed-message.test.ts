import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { toBeArray, verifyTypedData } from 'ethers'
import { expect, test } from 'vitest'
import { filterCodes } from '#coins/evm/device-app/commands/app-codes.ts'
import { withLength } from '../../../device/bytes.ts'
import { describeMessage, permitTypes } from '../typed-descriptors.ts'
import { ask, bytesOf, openEthereumApp, owner, path, readSignature, withSize } from './test-link.ts'

type App = Awaited<ReturnType<typeof openEthereumApp>>
type Types = typeof permitTypes
type Message = { types: Types; primaryType: string; domain: object; message: object }
type Described = ReturnType<typeof describeMessage>

const codes = ['struct', 'int', 'uint', 'address', 'bool', 'string', 'bytesN', 'bytes']

function splitType(type: string) {
  const [, name = '', lists = ''] = /^(\w+)(.*)$/.exec(type) ?? []
  const [, word = '', size = ''] = /^(int|uint|bytes)(\d*)$/.exec(name) ?? ['', name]
  const base = word === 'bytes' && size ? 'bytesN' : word
  const levels = [...lists.matchAll(/\[(\d*)\]/g)].map(([, length]) => length)
  return { name, base, size: Number(size) / (word === 'bytes' ? 1 : 8), levels }
}

function encodeField({ name, type }: { name: string; type: string }): Uint8Array {
  const { base, size, levels, name: typeName } = splitType(type)
  const code = Math.max(0, codes.indexOf(base))
  return concatBytes(
    Uint8Array.of(code | (levels.length ? 0x80 : 0) | (size ? 0x40 : 0)),
    code === 0 ? withLength(typeName) : new Uint8Array(),
    size ? Uint8Array.of(size) : new Uint8Array(),
    levels.length ? Uint8Array.of(levels.length) : new Uint8Array(),
    ...levels.map(length => (length ? Uint8Array.of(1, Number(length)) : Uint8Array.of(0))),
    withLength(name),
  )
}

function encodeValue(base: string, size: number, value: unknown): Uint8Array {
  if (base === 'string') return utf8ToBytes(String(value))
  if (base === 'bool') return Uint8Array.of(Number(value))
  if (base === 'int' || base === 'uint') {
    const number = BigInt(value as bigint)
    return toBeArray(number < 0n ? number + (1n << BigInt(size * 8)) : number)
  }
  return bytesOf(String(value))
}

/** The message's types and values in the order that the app wants, each after its filter. */
async function stream(
  app: App,
  { types, primaryType, domain, message }: Message,
  described?: Described,
) {
  const record = Object.values(Object.values(described?.eip712_signatures ?? {})[0] ?? {})[0]
  const filter = (kind: keyof typeof filterCodes, ...parts: Uint8Array[]) =>
    app.send(0x1e, concatBytes(...parts), 0, filterCodes[kind])
  const walk = async (type: string, value: unknown, at: string): Promise<void> => {
    const { name, base, size, levels } = splitType(type)
    if (levels.length > 0) {
      const inner = type.slice(0, type.lastIndexOf('['))
      const items = value as unknown[]
      await app.send(0x1c, Uint8Array.of(items.length), 0, 0x0f)
      for (const item of items) await walk(inner, item, `${at}.[]`)
    } else if (types[name]) {
      for (const field of types[name])
        await walk(
          field.type,
          (value as never)[field.name],
          at ? `${at}.${field.name}` : field.name,
        )
    } else {
      const found = record?.fields.find(({ path }) => path === at)
      if (found) {
        const label = found.format === 'token' ? [] : [withLength(found.label)]
        const slot = 'tokenIndex' in found ? [Uint8Array.of(found.tokenIndex)] : []
        const lists =
          'typesAndSourcesPayload' in found ? [bytesOf(found.typesAndSourcesPayload)] : []
        const signature = withLength(bytesOf(found.signatures.prod ?? ''))
        await filter(found.format, ...label, ...slot, ...lists, signature)
      }
      const data = withSize(encodeValue(base, size, value))
      for (let start = 0; start < data.length; start += 255)
        await app.send(
          0x1c,
          data.slice(start, start + 255),
          Number(start + 255 < data.length),
          0xff,
        )
    }
  }

  for (const [name, fields] of Object.entries(types).sort()) {
    await app.send(0x1a, utf8ToBytes(name))
    for (const field of fields) await app.send(0x1a, encodeField(field), 0, 0xff)
  }
  if (record) await filter('activation')
  await app.send(0x1c, utf8ToBytes('EIP712Domain'))
  await walk('EIP712Domain', domain, '')
  if (record) {
    const { label, signatures } = record.contractName
    const signature = withLength(bytesOf(signatures.prod ?? ''))
    await filter('message-info', withLength(label), Uint8Array.of(record.fields.length), signature)
  }
  await app.send(0x1c, utf8ToBytes(primaryType))
  await walk(primaryType, message, '')
  const signature = readSignature(await app.send(0x0c, path, 0, 1))
  const { EIP712Domain: _, ...own } = types
  return verifyTypedData(domain, own as never, message, signature)
}

const usdc = '0xA0b86991c6218b36c1d19D4a2e9Eb0cE3606eB48'
const stranger = '0x00000000000000000000000000000000000A11cE'
const domain = { name: 'USD Coin', version: '2', chainId: 1, verifyingContract: usdc }

test('an allowance for a token is shown in words', async () => {
  const app = await openEthereumApp()
  await app.provideToken(1, usdc)
  const query = { output: 'eip712_signatures', chain_id: '1', contracts: usdc }
  const [described] = ask('dapps', query) as [Described]
  const message = {
    owner: owner.address,
    spender: stranger,
    value: 2_500_000n,
    nonce: 0,
    deadline: 1_900_000_000,
  }
  const permit = { types: permitTypes, primaryType: 'Permit', domain, message }
  expect(await stream(app, permit, described)).toBe(owner.address)
  expect(app.shown.splice(0)).toEqual([
    'Token allowance',
    `Spender: ${stranger.toLowerCase()}`,
    'Allowance: 2.5 USDC',
    'Valid until: 2030-03-17 17:46:40 UTC',
  ])
  await expect(stream(app, permit)).rejects.toMatchObject({ statusCode: 0x6a80 })

  // What was signed for one contract says nothing about another.
  const elsewhere = { ...permit, domain: { ...domain, verifyingContract: stranger } }
  await expect(stream(app, elsewhere, described)).rejects.toMatchObject({ statusCode: 0x6a80 })
  expect(await stream(app, permit, described)).toBe(owner.address)
})

test('nested structs, lists and numbers below zero are hashed as ethers does', async () => {
  const app = await openEthereumApp()
  app.device.configure({ blindSigning: true })
  const types = {
    EIP712Domain: permitTypes.EIP712Domain ?? [],
    Order: [
      { name: 'items', type: 'Item[]' },
      { name: 'grid', type: 'int16[2][]' },
      { name: 'maker', type: 'Person' },
      { name: 'salt', type: 'bytes32' },
      { name: 'extra', type: 'bytes' },
      { name: 'open', type: 'bool' },
    ],
    Item: [
      { name: 'token', type: 'address' },
      { name: 'amount', type: 'uint256' },
    ],
    Person: [{ name: 'name', type: 'string' }],
  }
  const message = {
    items: [
      { token: usdc, amount: 1_000_000n },
      { token: stranger, amount: 2n },
    ],
    grid: [
      [-1, 300],
      [0, -32768],
    ],
    maker: { name: 'Zoë' },
    salt: `0x${'5a'.repeat(32)}`,
    extra: `0x${'e1'.repeat(600)}`,
    open: true,
  }
  const order = { types, primaryType: 'Order', domain, message }
  expect(await stream(app, order)).toBe(owner.address)
  expect(app.shown.splice(0)[0]).toMatch(/^Domain hash: 0x/)

  await app.provideToken(1, usdc)
  const described = describeMessage({ chainId: 1, contract: usdc, types }, 'Order', [
    { format: 'token', path: 'items.[].token', label: '', tokenIndex: 0 },
    { format: 'amount', path: 'items.[].amount', label: 'Sell', tokenIndex: 0 },
    { format: 'raw', path: 'grid.[].[]', label: 'Cell' },
    { format: 'raw', path: 'maker.name', label: 'Maker' },
  ])
  expect(await stream(app, order, described)).toBe(owner.address)
  expect(app.shown).toEqual([
    'Order',
    'Sell: 1 USDC',
    `Sell: 2 units of ${stranger.toLowerCase()}`,
    'Cell: -1',
    'Cell: 300',
    'Cell: 0',
    'Cell: -32768',
    'Maker: Zoë',
  ])
})
