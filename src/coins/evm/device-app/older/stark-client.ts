import { concatBytes } from '@noble/hashes/utils.js'
import { type Hex, hexToBytes, numberToBytes, padHex } from 'viem'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { withHexPrefix } from '#core/encoding/hex.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import type { ErrorsByStatus } from '#device/device-actions/wallet-error.ts'
import { starkQuantizationTypes } from '../commands/app-codes.ts'
import { readDeviceSignature } from '../commands/ethereum-request.ts'

type StarkToken = {
  /** Its contract. Missing for ether. */
  address?: string
  /** So many of the token's smallest units are one of StarkEx. */
  quantization?: bigint
}
type TypedStarkToken = StarkToken & {
  quantizationType: string
  mintableBlobOrTokenId?: bigint
}

type Order<Token> = {
  sell: Token
  buy: Token
  sourceVault: number
  destinationVault: number
  amountSell: bigint
  amountBuy: bigint
  nonce: number
  timestamp: number
}

type Transfer<Token> = {
  token: Token
  /** A key of StarkEx, in hexadecimal. */
  targetPublicKey: string
  sourceVault: number
  destinationVault: number
  amount: bigint
  nonce: number
  timestamp: number
}
/** The transfer counts only once the contract has registered the fact. */
type Condition = { address: string; fact?: string }

/** Some apps know nothing of StarkEx, or only of its older requests. */
class UnknownInstruction extends Error {
  override readonly message = 'The app on the device does not know this request'
}

/** Orders and transfers on StarkEx, which settles trades beside Ethereum with keys of its own. */
export function createStarkClient(session: KitSession, errors: ErrorsByStatus) {
  const app = createAppClient(session, {
    cla: 0xf0,
    errors: { ...errors, '6d00': UnknownInstruction },
  })
  const sign = (p1: number, path: string, ...fields: Uint8Array[]) => {
    const data = concatBytes(serializeDerivationPath(path), ...fields)
    return app.ask([{ ins: 0x04, p1, data }], readSignature, 'SignTransaction')
  }
  return {
    starkSignOrder: async (path: string, order: Order<StarkToken>) =>
      sign(1, path, writeToken(order.sell), writeToken(order.buy), writeOrder(order)),

    async starkSignOrder_v2(path: string, order: Order<TypedStarkToken>) {
      const sell = writeTypedToken(order.sell, 'eth.starkSignOrderv2 invalid source')
      const buy = writeTypedToken(order.buy, 'eth.starkSignOrderv2 invalid destination')
      return sign(3, path, sell, buy, writeOrder(order))
    },

    starkSignTransfer: async (path: string, transfer: Transfer<StarkToken>) =>
      sign(2, path, writeToken(transfer.token), writeTransfer(transfer)),

    async starkSignTransfer_v2(
      path: string,
      transfer: Transfer<TypedStarkToken> & { condition?: Condition },
    ) {
      const { token, condition } = transfer
      const common = [
        writeTypedToken(token, 'eth.starkSignTransferv2 invalid'),
        writeTransfer(transfer),
      ]
      return condition
        ? sign(5, path, ...common, writeCondition(condition))
        : sign(4, path, ...common)
    },

    /** Tells the app of a token before something is signed with it; false where it has no need of that. */
    async starkProvideQuantum_v2({ quantizationType, ...token }: TypedStarkToken) {
      const p1 = findTypeCode(quantizationType, 'eth.starkProvideQuantumV2 invalid')
      const data = concatBytes(writeToken(token), writeWord(token.mintableBlobOrTokenId))
      try {
        return await app.ask([{ ins: 0x08, p1, data }], () => true)
      } catch (error) {
        if (error instanceof UnknownInstruction) return false
        throw error
      }
    },
  }
}

function readSignature(reply: ApduParser): { r: Hex; s: Hex } {
  const { r, s } = readDeviceSignature(reply)
  return { r, s }
}

const writeWord = (value = 0n) => numberToBytes(value, { size: 32 })
const writeLong = (value: bigint) => numberToBytes(value, { size: 8 })
const writeInteger = (value: number) => numberToBytes(value, { size: 4 })
/** Keys are numbers, which may come without their first zeros. */
const writeHex = (text = '', size: number) => hexToBytes(padHex(withHexPrefix(text), { size }))

const writeToken = ({ address, quantization }: StarkToken) =>
  concatBytes(writeHex(address, 20), writeWord(quantization))

const writeTypedToken = (token: TypedStarkToken, refusal: string) =>
  concatBytes(
    Uint8Array.of(findTypeCode(token.quantizationType, refusal)),
    writeToken(token),
    writeWord(token.mintableBlobOrTokenId),
  )

function findTypeCode(type: string, refusal: string): number {
  const code = new Map(Object.entries(starkQuantizationTypes)).get(type)
  if (code === undefined) throw new Error(`${refusal} quantization type=${type}`)
  return code
}

function writeOrder(order: Order<unknown>): Uint8Array {
  const { sourceVault, destinationVault, amountSell, amountBuy, nonce, timestamp } = order
  return concatBytes(
    ...[sourceVault, destinationVault].map(writeInteger),
    ...[amountSell, amountBuy].map(writeLong),
    ...[nonce, timestamp].map(writeInteger),
  )
}

function writeTransfer(transfer: Transfer<unknown>): Uint8Array {
  const { targetPublicKey, sourceVault, destinationVault, amount, nonce, timestamp } = transfer
  return concatBytes(
    writeHex(targetPublicKey, 32),
    ...[sourceVault, destinationVault].map(writeInteger),
    writeLong(amount),
    ...[nonce, timestamp].map(writeInteger),
  )
}

/** Without a fact, the app wants to hear of no contract, either. */
const writeCondition = ({ address, fact }: Condition) =>
  fact ? concatBytes(writeHex(fact, 32), writeHex(address, 20)) : new Uint8Array(52)
