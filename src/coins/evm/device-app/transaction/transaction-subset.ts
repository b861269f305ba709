import { type Hex, hexToBytes, parseTransaction, serializeTransaction, toHex } from 'viem'
import { ERC20_SELECTORS } from '#clear-signing/tokens/token-selectors.ts'
import { MalformedDeviceDataError } from '#device/commands/command-errors.ts'

/** What is asked about a transaction, or about a call inside another one. */
export type TransactionSubset = {
  chainId: number
  /** Missing when a contract is created. */
  to?: string
  /** "0x" when nothing is called. */
  data: string
  selector: string
  value: bigint
  from?: string
}

export type MappedTransaction = {
  subset: TransactionSubset
  /** Without signature. */
  serializedTransaction: Uint8Array
  isLegacy: boolean
}

export function mapTransactionToSubset(transaction: Uint8Array): MappedTransaction {
  const parsed = parse(toHex(transaction))
  const { chainId = 0, to, data = '0x', value = 0n, type } = parsed.transaction
  if (chainId <= 0) {
    throw new MalformedDeviceDataError('Pre-EIP-155 transactions are not supported')
  }
  return {
    subset: { chainId, to: to ?? undefined, data, selector: getSelector(data), value },
    serializedTransaction: hexToBytes(parsed.unsigned),
    isLegacy: type === 'legacy',
  }
}

const tokenCalls: string[] = Object.values(ERC20_SELECTORS)

/** Who gets the coins or the token, or may take it. */
export function getPayee({ to = '', selector, data }: TransactionSubset): string {
  return tokenCalls.includes(selector) ? `0x${data.slice(34, 74)}` : to
}

/** "0x" and the first four bytes, or all when there are fewer. */
export function getSelector(data: string): string {
  return data.slice(0, 10)
}

function parse(serialized: Hex) {
  try {
    const { r, s, v, yParity, ...transaction } = parseTransaction(serialized)
    return { transaction, unsigned: serializeTransaction(transaction) }
  } catch {
    throw new MalformedDeviceDataError('Invalid transaction')
  }
}
