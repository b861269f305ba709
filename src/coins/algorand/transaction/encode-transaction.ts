import { sha512_256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { base32nopad, base64 } from '@scure/base'
import { readAddress } from '../address.ts'
import { packFields } from './message-pack.ts'

export type AlgorandPayload = {
  sender: string
  recipient: string
  /** Of the coin, or of the asset. */
  amount: bigint
  assetId?: bigint | undefined
  fee: bigint
  /** The rounds that can take it. */
  firstValid: bigint
  lastValid: bigint
  memo?: string | undefined
}

/** What is signed for the main network counts nowhere else. */
const NETWORK = {
  gen: 'mainnet-v1.0',
  gh: base64.decode('wGHE2Pwdvd7S12BL5FaOP20EGYesN73ktiC1qzkkit8='),
}

const SIGNATURE_LENGTH = 64
/** What stands before the transaction once it is signed: a map of "sig" and "txn". */
export const HEAD_LENGTH = 1 + 4 + 2 + SIGNATURE_LENGTH + 4

/** What the device gets. */
export function encodeTransaction(payload: AlgorandPayload): Uint8Array {
  const { sender, recipient, amount, assetId, fee, firstValid, lastValid, memo = '' } = payload
  const receiver = encodeAddress(recipient)
  return packFields({
    ...NETWORK,
    snd: encodeAddress(sender),
    fee,
    fv: firstValid,
    lv: lastValid,
    note: utf8ToBytes(memo),
    ...(assetId === undefined
      ? { type: 'pay', rcv: receiver, amt: amount }
      : { type: 'axfer', arcv: receiver, aamt: amount, xaid: assetId }),
  })
}

/** What the network takes. */
export function encodeSigned(transaction: Uint8Array, signature: Uint8Array): Uint8Array {
  if (signature.length !== SIGNATURE_LENGTH) throw new Error('A signature has 64 bytes')
  const names = packFields({ sig: signature, txn: 'x' })
  return concatBytes(names.slice(0, HEAD_LENGTH), transaction)
}

/** The hash of what was signed names the transaction. */
export const hashSigned = (signed: Uint8Array): string =>
  base32nopad.encode(sha512_256(concatBytes(utf8ToBytes('TX'), signed.slice(HEAD_LENGTH))))

/** The key of zeros counts as empty, too. */
function encodeAddress(address: string): Uint8Array {
  const key = readAddress(address)
  if (!key) throw new Error(`${address} is no address of Algorand`)
  return key.some(byte => byte > 0) ? key : new Uint8Array()
}
