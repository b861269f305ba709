import { LEDGER_DECIMALS, SMALLEST_AMOUNT } from './config.ts'

/** From the ledger's decimal text, such as "12.5000000000". */
export function readLedgerAmount(text: string): bigint | undefined {
  const [, whole = '', part = ''] = /^(\d+)(?:\.(\d+))?$/.exec(text) ?? []
  if (!whole || part.length > LEDGER_DECIMALS) return undefined
  return BigInt(whole + part.padEnd(LEDGER_DECIMALS, '0')) * SMALLEST_AMOUNT
}
