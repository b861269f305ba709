import { WalletDerivationMode } from '../model/wallet-derivation-mode.ts'

/** Virtual bytes with the longest signature that the key can give. */
const inputSizes: Record<WalletDerivationMode, number> = {
  [WalletDerivationMode.LEGACY]: 148,
  [WalletDerivationMode.SEGWIT]: 91,
  [WalletDerivationMode.NATIVE_SEGWIT]: 68,
  [WalletDerivationMode.TAPROOT]: 57.75,
}

/** Version, lock time and the two counts. */
const FRAME_SIZE = 10
/** The mark of a transaction with witnesses. */
const WITNESS_MARK_SIZE = 0.5
/** The amount of an output and the length of its script. */
const OUTPUT_FRAME_SIZE = 9

/** How many virtual bytes a transaction has once it is signed. Not rounded. */
export function estimateTxVsize(
  derivationMode: WalletDerivationMode,
  inputCount: number,
  outputs: { script: Uint8Array }[],
): number {
  const mark = derivationMode === WalletDerivationMode.LEGACY ? 0 : WITNESS_MARK_SIZE
  const inputs = inputCount * inputSizes[derivationMode]
  const sizes = outputs.map(({ script }) => OUTPUT_FRAME_SIZE + script.length)
  return sizes.reduce((sum, size) => sum + size, FRAME_SIZE + mark + inputs)
}
