import { concatBytes } from '@noble/hashes/utils.js'
import { RawOutput } from '@scure/btc-signer/script.js'
import {
  DeviceClass,
  LegacyBlock,
  LegacyHashMode,
  LegacyInstruction,
} from '#coins/bitcoin/device-app/device-codes.ts'
import { uint32, withLength } from '../../../../device/bytes.ts'
import { openApp } from '../../../../device/opened-app.ts'
import { apps } from '../apps.ts'
import type { makeTestPayment } from '../test-payment.ts'

const { PLAIN, BIP143, CONTINUED } = LegacyHashMode
const { FIRST, NEXT, LAST_OUTPUTS, CHANGE_PATH } = LegacyBlock

type Payment = ReturnType<typeof makeTestPayment>
/** The coin as the protocol writes it, with the mark of its kind. */
type Input = { coin: Uint8Array; script?: Uint8Array }

export const encodePath = (path: number[]) =>
  concatBytes(Uint8Array.of(path.length), ...path.map(uint32))

const plainChain = { version: Uint8Array.of(2, 0, 0, 0), expiryHeight: new Uint8Array() }

/** For tests: the wallet's side of the protocol, command by command. */
export async function connect(app: string, { version, expiryHeight } = plainChain) {
  const { transport, ...opened } = await openApp(apps, app)
  const send = async (ins: number, p1: number, p2: number, data: Uint8Array) =>
    (await transport.send(DeviceClass.LEGACY, ins, p1, p2, data)).slice(0, -2)
  const sendBlocks = async (ins: number, p2: number, ...parts: Uint8Array[]) => {
    const bytes = concatBytes(...parts)
    let answer = new Uint8Array()
    for (let start = 0; start < bytes.length; start += 50)
      answer = await send(ins, start === 0 ? FIRST : NEXT, p2, bytes.slice(start, start + 50))
    return answer
  }
  return {
    ...opened,
    send,
    /** What comes last is the length of extra data. */
    async trust(source: Uint8Array, index: number) {
      const parts = [uint32(index), source, Uint8Array.of(0)]
      const trustedInput = await sendBlocks(LegacyInstruction.GET_TRUSTED_INPUT, 0, ...parts)
      return concatBytes(Uint8Array.of(1), withLength(trustedInput))
    },
    startHash: (mode: number, inputs: Input[]) =>
      sendBlocks(
        LegacyInstruction.START_UNTRUSTED_HASH,
        mode,
        Uint8Array.of(...version, inputs.length),
        ...inputs.flatMap(({ coin, script = new Uint8Array() }) => [
          coin,
          withLength(script),
          Uint8Array.of(0xfd, 0xff, 0xff, 0xff),
        ]),
      ),
    async hashOutputs({ transaction }: Payment) {
      const count = transaction.outputsLength
      const outputs = Array.from({ length: count }, (_, index) => transaction.getOutput(index))
      const bytes = concatBytes(
        Uint8Array.of(count),
        ...outputs.map(({ amount = 0n, script = new Uint8Array() }) =>
          RawOutput.encode({ amount, script }),
        ),
      )
      await send(LegacyInstruction.HASH_OUTPUTS, FIRST, 0, bytes.slice(0, 50))
      await send(LegacyInstruction.HASH_OUTPUTS, LAST_OUTPUTS, 0, bytes.slice(50))
    },
    sign: (path: number[], hashType: number) => {
      const rest = Uint8Array.of(0, ...uint32(800_000), hashType, ...expiryHeight)
      const data = concatBytes(encodePath(path), rest)
      return send(LegacyInstruction.SIGN_UNTRUSTED_HASH, 0, 0, data)
    },
  }
}

export type Wallet = Awaited<ReturnType<typeof connect>>

/** Signs input by input, all of them sent anew each time, as signatures without segwit need it. */
export async function signPlain(wallet: Wallet, payment: Payment): Promise<Uint8Array[]> {
  const { coins, changePath } = payment
  const signatures: Uint8Array[] = []
  const trusted = await trustAll(wallet, payment)
  for (const [signed, { path }] of coins.entries()) {
    const inputs = coins.map(({ script }, index) => ({
      coin: trusted[index] ?? new Uint8Array(),
      script: index === signed ? script : undefined,
    }))
    await wallet.startHash(signed === 0 ? PLAIN : CONTINUED, inputs)
    await wallet.send(LegacyInstruction.HASH_OUTPUTS, CHANGE_PATH, 0, encodePath(changePath))
    await wallet.hashOutputs(payment)
    signatures.push(await wallet.sign(path, 1))
  }
  return signatures
}

/** Sends all inputs once, and then each alone. */
export async function signSegwit(
  wallet: Wallet,
  payment: Payment,
  { mode = BIP143, hashType = 1 }: { mode?: number; hashType?: number } = {},
): Promise<Uint8Array[]> {
  const trusted = await trustAll(wallet, payment)
  await wallet.startHash(
    mode,
    trusted.map(coin => ({ coin })),
  )
  const changePath = encodePath(payment.changePath)
  await wallet.send(LegacyInstruction.HASH_OUTPUTS, CHANGE_PATH, 0, changePath)
  await wallet.hashOutputs(payment)
  const signatures: Uint8Array[] = []
  for (const [index, { path, keyLock: script }] of payment.coins.entries()) {
    await wallet.startHash(CONTINUED, [{ coin: trusted[index] ?? new Uint8Array(), script }])
    signatures.push(await wallet.sign(path, hashType))
  }
  return signatures
}

async function trustAll({ trust }: Wallet, { coins }: Payment): Promise<Uint8Array[]> {
  const trusted: Uint8Array[] = []
  for (const { source } of coins) trusted.push(await trust(source, 1))
  return trusted
}
