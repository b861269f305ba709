import { hexToBytes } from '@noble/hashes/utils.js'
import { ClarityType, type ClarityValue } from '@stacks/transactions'
import { log } from '#core/log/log.ts'

/** The chain fills it up with zeros. */
export function hexMemoToText(memo: string | null | undefined): string {
  if (!memo?.startsWith('0x')) return ''
  return readText(memo.slice(2))?.replaceAll('\0', '') ?? ''
}

/** Contracts take any bytes. Only what people can read is shown. */
export function bufferMemoToText(value: ClarityValue | undefined): string | undefined {
  const memo = value?.type === ClarityType.OptionalSome ? value.value : value
  const text = memo?.type === ClarityType.Buffer ? readText(memo.value) : undefined
  return text && /^[ -~]*$/.test(text) ? text : undefined
}

function readText(hex: string): string | undefined {
  try {
    return new TextDecoder().decode(hexToBytes(hex))
  } catch (error) {
    log('error', 'Failed to convert hex memo to string', error)
    return undefined
  }
}
