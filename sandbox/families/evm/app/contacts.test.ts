import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { Transaction } from 'ethers'
import { expect, test } from 'vitest'
import { withLength } from '../../../device/bytes.ts'
import { bytesOf, openEthereumApp, path, withSize } from './test-link.ts'

const address = bytesOf('00000000000000000000000000000000000A11cE')
const other = bytesOf('000000000000000000000000000000000000dEaD')
const text = utf8ToBytes

test('the device knows its own contacts again, by proofs that hold for nothing else', async () => {
  const app = await openEthereumApp()
  const ask = async (
    [cla, ins, p1]: [number, number, number],
    ...entries: [tag: number, value: Uint8Array][]
  ) => {
    const fields = entries.map(([tag, value]) => concatBytes(Uint8Array.of(tag), withLength(value)))
    const data = withSize(concatBytes(...fields))
    let reply: Uint8Array = new Uint8Array()
    for (let at = 0; at < data.length; at += 255)
      reply = await app.send(ins, data.slice(at, at + 255), p1, at ? 0x80 : 0, cla)
    return reply
  }
  const chain: [number, Uint8Array] = [0x23, Uint8Array.of(1)]
  const family: [number, Uint8Array] = [0x51, Uint8Array.of(1)]
  const [name, label] = [text('Alice'), text('Savings')]

  const reply = await ask(
    [0xb0, 0x10, 1],
    [0xf0, name],
    [0xf1, label],
    [0xf2, address],
    chain,
    family,
  )
  expect([reply[0], reply.length]).toEqual([0x2d, 1 + 64 + 32 + 32])
  const [group, nameProof, proof] = [reply.slice(1, 65), reply.slice(65, 97), reply.slice(97)]
  const known: [number, Uint8Array][] = [[0xf6, group], chain, family]

  // The system keeps the names: the app is closed meanwhile.
  await app.send(0xa7, undefined, 0, 0, 0xb0)
  const renamed = await ask(
    [0xe0, 0x2e, 0],
    ...([
      [0xf0, text('Bob')],
      [0xf3, name],
      [0xf6, group],
      [0x29, nameProof],
    ] as typeof known),
  )
  expect([renamed[0], renamed.length]).toEqual([0x2e, 33])
  await app.send(0xd8, text('Ethereum'))
  const bob: typeof known = [[0xf0, text('Bob')], [0xf1, label], ...known, [0x29, renamed.slice(1)]]

  const changed = await ask([0xb0, 0x10, 3], [0xf2, other], [0xf4, address], ...bob, [0xf7, proof])
  expect([changed[0], changed.length]).toEqual([0x31, 33])
  const wrong = ask([0xb0, 0x10, 5], [0xf2, other], ...bob, [0xf7, proof])
  await expect(wrong).rejects.toMatchObject({ statusCode: 0x6982 })
  await ask([0xb0, 0x10, 5], [0xf2, other], ...bob, [0xf7, changed.slice(1)])

  app.shown.length = 0
  const payment = Transaction.from({
    to: '0x000000000000000000000000000000000000dEaD',
    chainId: 1,
    gasLimit: 21_000,
    maxFeePerGas: 1,
  })
  const data = concatBytes(path, bytesOf(payment.unsignedSerialized))
  await app.stream(0x04, data, [0x00, 0x80])
  expect(app.shown[1]).toMatch(/^To: Bob, Savings \(0x0+dead\)$/)

  app.device.configure({ answers: { answer: 'refuse', after: 0 } })
  const refused = ask([0xb0, 0x10, 1], [0xf0, name], [0xf1, label], [0xf2, address], family)
  await expect(refused).rejects.toMatchObject({ statusCode: 0x6a80 })
})
