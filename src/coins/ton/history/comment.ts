import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { beginCell, Cell, type Slice } from '@ton/core'
import { toBuffer } from '../wallet-contract.ts'

const TEXT = 0

/** The text that came with coins, from the body of their message in Base64. */
export function decodeTonComment(body: string | null | undefined): string {
  if (!body) return ''
  try {
    const content = readCell(body).beginParse()
    if (content.loadUint(32) !== TEXT) return ''
    return new TextDecoder().decode(concatBytes(...readParts(content)))
  } catch {
    return '' // anything may stand there
  }
}

/** Some bodies are the bare bytes of one cell. */
function readCell(body: string): Cell {
  try {
    return Cell.fromBase64(body)
  } catch {
    return beginCell()
      .storeBuffer(toBuffer(bytesToHex(base64.decode(body))))
      .endCell()
  }
}

/** A long text goes on in the next cell. Wallets cut it where they like. */
function readParts(content: Slice): Uint8Array[] {
  const part = content.loadBuffer(content.remainingBits >> 3)
  return content.remainingRefs > 0 ? [part, ...readParts(content.loadRef().beginParse())] : [part]
}
