import type { PsbtVersion2 } from './psbt-version2.ts'

/** What others may still change once an input is signed. */
export type OpenParts = 'all outputs' | 'other outputs' | 'inputs' | 'nothing'

const [NONE, SINGLE, ANYONE_CAN_PAY] = [0x02, 0x03, 0x80]
/** Below the marks that some chains add to it. */
const KIND = 0x1f

export function readOpenParts(psbt: PsbtVersion2, index: number): OpenParts {
  const type = psbt.getInputSighashType(index) ?? 0
  const kind = type & KIND
  // "Single" means the output with the input's own number. Without one, the signature holds for none.
  const hasOwnOutput = index < psbt.maps.outputs.length
  if (kind === NONE || (kind === SINGLE && !hasOwnOutput)) return 'all outputs'
  if (kind === SINGLE) return 'other outputs'
  return type & ANYONE_CAN_PAY ? 'inputs' : 'nothing'
}
