import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'

/** As the network names the fields. Numbers are hexadecimal. */
export type Transfer = {
  from: string
  to: string
  value: string
  stepLimit: string
  nid: string
  nonce: string
  /** In microseconds. */
  timestamp: string
  version: string
}

const METHOD = 'icx_sendTransaction'

/** What is signed: the names in their order, each before its value. None of them holds a point. */
export const writeTransfer = (transfer: Transfer): string =>
  [METHOD, ...Object.entries(transfer).sort().flat()].join('.')

function readTransfer(text: string): Transfer {
  const [method, ...parts] = text.split('.')
  const names = parts.filter((_, index) => index % 2 === 0)
  if (method !== METHOD) throw new Error('This is no payment in ICX')
  return Object.fromEntries(names.map((name, index) => [name, parts[index * 2 + 1]])) as Transfer
}

/** As nodes take it, in JSON. */
export function addSignature(unsigned: string, [signature]: string[]): string {
  if (!signature) throw new Error('No signature')
  return JSON.stringify({ ...readTransfer(unsigned), signature })
}

export function hashSigned(signed: string): string {
  const { signature: _signature, ...transfer } = JSON.parse(signed)
  return `0x${bytesToHex(sha3_256(utf8ToBytes(writeTransfer(transfer))))}`
}
