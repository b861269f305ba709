/** What the family adds to an operation. */
export type BitcoinOperationExtra = {
  /** The outputs that the transaction spends, as `toInputKey` writes them. */
  inputs?: string[]
  /** The same of a payment that this wallet signed, for the checks before it is broadcast. */
  inputRefs?: { hash: string; outputIndex: number; address: string }[]
  /** Signed for an embedded app. */
  psbt?: true
}

export function toInputKey(output: { hash: string; outputIndex: number }): string {
  return `${output.hash}-${output.outputIndex}`
}
