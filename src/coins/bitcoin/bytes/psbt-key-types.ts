/** The first byte of each key in the maps of a PSBT (BIP 174, 370 and 371). */

export const PsbtGlobalKey = {
  UNSIGNED_TX: 0x00,
  TX_VERSION: 0x02,
  FALLBACK_LOCKTIME: 0x03,
  INPUT_COUNT: 0x04,
  OUTPUT_COUNT: 0x05,
  VERSION: 0xfb,
} as const

export const PsbtInputKey = {
  NON_WITNESS_UTXO: 0x00,
  WITNESS_UTXO: 0x01,
  PARTIAL_SIG: 0x02,
  SIGHASH_TYPE: 0x03,
  REDEEM_SCRIPT: 0x04,
  BIP32_DERIVATION: 0x06,
  FINAL_SCRIPTSIG: 0x07,
  FINAL_SCRIPTWITNESS: 0x08,
  PREVIOUS_TXID: 0x0e,
  OUTPUT_INDEX: 0x0f,
  SEQUENCE: 0x10,
  TAP_KEY_SIG: 0x13,
  TAP_BIP32_DERIVATION: 0x16,
} as const

export const PsbtOutputKey = {
  REDEEM_SCRIPT: 0x00,
  BIP_32_DERIVATION: 0x02,
  AMOUNT: 0x03,
  SCRIPT: 0x04,
  TAP_BIP32_DERIVATION: 0x07,
} as const
