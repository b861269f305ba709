/** The kinds of output scripts that an account can have. */
export const WalletDerivationMode = {
  LEGACY: 'Legacy',
  SEGWIT: 'SegWit',
  NATIVE_SEGWIT: 'Native SegWit',
  TAPROOT: 'Taproot',
} as const

export type WalletDerivationMode = (typeof WalletDerivationMode)[keyof typeof WalletDerivationMode]

const scriptForms: { mode: WalletDerivationMode; length: number; start: number[] }[] = [
  { mode: WalletDerivationMode.LEGACY, length: 25, start: [0x76, 0xa9] },
  { mode: WalletDerivationMode.SEGWIT, length: 23, start: [0xa9] },
  { mode: WalletDerivationMode.NATIVE_SEGWIT, length: 22, start: [0x00, 0x14] },
  { mode: WalletDerivationMode.TAPROOT, length: 34, start: [0x51, 0x20] },
]

export function derivationModeFromScript(script: Uint8Array): WalletDerivationMode {
  const form = scriptForms.find(
    ({ length, start }) =>
      script.length === length && start.every((byte, position) => script[position] === byte),
  )
  if (!form) throw new Error('unsupported sender address type')
  return form.mode
}
