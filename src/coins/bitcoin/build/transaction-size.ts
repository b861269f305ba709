import { cryptoFactory } from '../address/currency-codec.ts'
import { WalletDerivationMode } from '../address/wallet-derivation-mode.ts'
import type { XpubEngine } from '../engine/xpub-engine.ts'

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

/** How many virtual bytes a transaction of the account has once it is signed. Not rounded. */
export function estimateTxVsize(
  { currencyId, derivationMode }: Pick<XpubEngine, 'currencyId' | 'derivationMode'>,
  inputCount: number,
  outputs: { script: Uint8Array }[],
): number {
  const { formatBytes = { frame: 0, input: 0, output: 0 } } = cryptoFactory(currencyId).network
  const mark = derivationMode === WalletDerivationMode.LEGACY ? 0 : WITNESS_MARK_SIZE
  const frame = FRAME_SIZE + mark + formatBytes.frame
  const inputs = inputCount * (inputSizes[derivationMode] + formatBytes.input)
  const sizes = outputs.map(({ script }) => OUTPUT_FRAME_SIZE + formatBytes.output + script.length)
  return sizes.reduce((sum, size) => sum + size, frame + inputs)
}
