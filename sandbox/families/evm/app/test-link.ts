import { concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { HDNodeWallet, Signature } from 'ethers'
import { openApp } from '../../../device/opened-app.ts'
import { TEST_MNEMONIC } from '../../../device/test-keys.ts'
import type { Query } from '../../../service.ts'
import { signData } from '../../../services/signed-data.ts'
import { describe } from '../services/description-services.ts'
import { ethereumApp } from './ethereum-app.ts'

export const owner = HDNodeWallet.fromPhrase(TEST_MNEMONIC, '', "m/44'/60'/0'/0/0")
export const path = hexToBytes('058000002c8000003c800000000000000000000000')

export const bytesOf = (hex: string) => hexToBytes(hex.replace(/^0x/, ''))
export const withSize = (data: Uint8Array) =>
  concatBytes(Uint8Array.of(data.length >> 8, data.length & 0xff), data)

/** For tests: the opened app, and the plainest way to speak to it. */
export async function openEthereumApp() {
  const { device, transport, shown } = await openApp([ethereumApp], 'Ethereum')

  const send = async (
    ins: number,
    data: Uint8Array = new Uint8Array(),
    p1 = 0,
    p2 = 0,
    cla = 0xe0,
  ) => (await transport.send(cla, ins, p1, p2, data)).slice(0, -2)

  /** In parts of 255 bytes, the first and the later ones with marks of their own. */
  const stream = async (
    ins: number,
    data: Uint8Array,
    [first, later]: [number, number],
    p2 = 0,
  ) => {
    let reply: Uint8Array = new Uint8Array()
    for (let at = 0; at < data.length; at += 255)
      reply = await send(ins, data.slice(at, at + 255), at ? later : first, p2)
    return reply
  }

  return {
    device,
    shown,
    send,
    stream,
    /** A descriptor with its length in front. */
    provide: (ins: number, hex: string) => stream(ins, withSize(bytesOf(hex)), [1, 0]),
    loadCertificate: (usage: number) =>
      transport.send(0xb0, 0x06, usage, 0, bytesOf(signData('certificate').data)),

    async provideToken(chainId: number, contract: string): Promise<void> {
      const query = { output: 'descriptor', chain_id: String(chainId), contract_address: contract }
      const [{ descriptor }] = ask('tokens', query) as [{ descriptor: ReturnType<typeof signData> }]
      const { data, signatures } = descriptor
      const length = Uint8Array.of(data.length / 2 - 28)
      await send(0x0a, concatBytes(length, bytesOf(data + signatures.prod)))
    },
  }
}

export const ask = (collection: string, query: Query) => describe(collection, query)

/** r, s and the parity, whatever the device counts it from. */
export function readSignature(reply: Uint8Array, parity = (reply[0] ?? 0) % 27): Signature {
  const [r, s] = [reply.slice(1, 33), reply.slice(33, 65)].map(
    part => `0x${Buffer.from(part).toString('hex')}`,
  )
  return Signature.from({ r: r ?? '', s: s ?? '', yParity: parity as 0 | 1 })
}
