import { InvalidTransactionBytes } from '../errors.ts'
import { PsbtGlobalKey, PsbtInputKey, PsbtOutputKey } from './psbt-key-types.ts'
import { getPsbtKeyType, type PsbtMap, type PsbtMaps, requirePsbtField } from './psbt-maps.ts'

type FieldRule = {
  /** How long the key may be after its type; 0 unless given. */
  keyData?: number[]
  /** How long the value may be; any length unless given. */
  value?: number[]
  /** The field stands in PSBTs of this version only; where it is required, in all of them. */
  version?: 0 | 2
  isRequired?: boolean
}

type MapRules = Readonly<Record<number, FieldRule>>

const PUBLIC_KEY = [33, 65]
const X_ONLY_KEY = [32]
const SCHNORR_SIGNATURE = [64, 65]

const globalRules: MapRules = {
  [PsbtGlobalKey.UNSIGNED_TX]: { version: 0, isRequired: true },
  [PsbtGlobalKey.TX_VERSION]: { value: [4], version: 2, isRequired: true },
  [PsbtGlobalKey.FALLBACK_LOCKTIME]: { value: [4], version: 2 },
  [PsbtGlobalKey.INPUT_COUNT]: { version: 2, isRequired: true },
  [PsbtGlobalKey.OUTPUT_COUNT]: { version: 2, isRequired: true },
  [PsbtGlobalKey.TX_MODIFIABLE]: { value: [1], version: 2 },
  [PsbtGlobalKey.VERSION]: { value: [4] },
}

const inputRules: MapRules = {
  [PsbtInputKey.NON_WITNESS_UTXO]: {},
  [PsbtInputKey.WITNESS_UTXO]: {},
  [PsbtInputKey.PARTIAL_SIG]: { keyData: PUBLIC_KEY },
  [PsbtInputKey.SIGHASH_TYPE]: { value: [4] },
  [PsbtInputKey.REDEEM_SCRIPT]: {},
  [PsbtInputKey.WITNESS_SCRIPT]: {},
  [PsbtInputKey.BIP32_DERIVATION]: { keyData: PUBLIC_KEY },
  [PsbtInputKey.FINAL_SCRIPTSIG]: {},
  [PsbtInputKey.FINAL_SCRIPTWITNESS]: {},
  [PsbtInputKey.PREVIOUS_TXID]: { value: [32], version: 2, isRequired: true },
  [PsbtInputKey.OUTPUT_INDEX]: { value: [4], version: 2, isRequired: true },
  [PsbtInputKey.SEQUENCE]: { value: [4], version: 2 },
  [PsbtInputKey.REQUIRED_TIME_LOCKTIME]: { value: [4], version: 2 },
  [PsbtInputKey.REQUIRED_HEIGHT_LOCKTIME]: { value: [4], version: 2 },
  [PsbtInputKey.TAP_KEY_SIG]: { value: SCHNORR_SIGNATURE },
  [PsbtInputKey.TAP_BIP32_DERIVATION]: { keyData: X_ONLY_KEY },
  [PsbtInputKey.TAP_INTERNAL_KEY]: { value: X_ONLY_KEY },
}

const outputRules: MapRules = {
  [PsbtOutputKey.REDEEM_SCRIPT]: {},
  [PsbtOutputKey.WITNESS_SCRIPT]: {},
  [PsbtOutputKey.BIP_32_DERIVATION]: { keyData: PUBLIC_KEY },
  [PsbtOutputKey.AMOUNT]: { value: [8], version: 2, isRequired: true },
  [PsbtOutputKey.SCRIPT]: { version: 2, isRequired: true },
  [PsbtOutputKey.TAP_INTERNAL_KEY]: { value: X_ONLY_KEY },
  [PsbtOutputKey.TAP_BIP32_DERIVATION]: { keyData: X_ONLY_KEY },
}

/** Refuses what the standards call invalid among the fields that this wallet or the device reads. */
export function checkPsbtMaps({ global, inputs, outputs }: PsbtMaps, version: 0 | 2): void {
  checkMap(global, globalRules, version)
  for (const map of inputs) checkMap(map, inputRules, version)
  for (const map of outputs) checkMap(map, outputRules, version)
}

function checkMap(map: PsbtMap, rules: MapRules, version: 0 | 2): void {
  for (const [key, value] of map) {
    const rule = rules[getPsbtKeyType(key)]
    if (!rule) continue
    const { keyData = [0] } = rule
    const isValid =
      (rule.version ?? version) === version &&
      keyData.includes(key.length / 2 - 1) &&
      (!rule.value || rule.value.includes(value.length))
    if (!isValid) throw new InvalidTransactionBytes(`Invalid PSBT field ${key}`)
  }
  for (const [keyType, rule] of Object.entries(rules)) {
    if (rule.isRequired && rule.version === version) requirePsbtField(map, Number(keyType))
  }
}
