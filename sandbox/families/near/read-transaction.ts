import { decodeTransaction, type Transaction } from '@near-js/transactions'

export type NearTransaction = {
  signerId: string
  /** In hexadecimal: the id of the account that the key opens by itself. */
  key: string
  nonce: bigint
  receiverId: string
  /** In hexadecimal. */
  blockHash: string
  /** Of a contract; a plain transfer has none. */
  method?: string
  /** What the method is asked for, or what the transaction brings along. */
  amount: bigint
  deposit: bigint
  gas: bigint
}

const toHex = (bytes: ArrayLike<number>) => Buffer.from(Array.from(bytes)).toString('hex')

export const readTransaction = (bytes: Uint8Array): NearTransaction =>
  describeTransaction(decodeTransaction(bytes))

/** One action is all that the wallet sends at once. */
export function describeTransaction(transaction: Transaction): NearTransaction {
  const { signerId, publicKey, nonce, receiverId, blockHash, actions } = transaction
  const [action, ...others] = actions
  if (!action || others.length > 0) throw new Error('one action is expected')
  const common = {
    signerId,
    key: toHex(publicKey.ed25519Key?.data ?? []),
    nonce,
    receiverId,
    blockHash: toHex(blockHash),
  }
  if (action.transfer) {
    const { deposit } = action.transfer
    return { ...common, amount: deposit, deposit, gas: 0n }
  }
  if (!action.functionCall) throw new Error(`${action.enum} is not expected`)
  const { methodName: method, args, gas, deposit } = action.functionCall
  const { amount = deposit } = JSON.parse(Buffer.from(args).toString())
  return { ...common, method, amount: BigInt(amount), deposit, gas }
}
