import { bytesToHex } from '@noble/hashes/utils.js'
import { decodeOutputScript } from '../address/output-script.ts'

export type ScriptType = 'p2pkh' | 'p2sh' | 'p2wpkh' | 'p2wsh' | 'p2tr'

export type ClassifiedScript = {
  /** Of the key or script that may spend the output; of Taproot, the output's key itself. */
  hashHex: string
  scriptType: ScriptType
}

/** Nothing for scripts that it does not know. */
export function classifyScript(script: Uint8Array): ClassifiedScript | undefined {
  const destination = decodeOutputScript(script)
  if (!destination) return undefined
  if (destination.type !== 'witness') {
    const scriptType = destination.type === 'keyHash' ? 'p2pkh' : 'p2sh'
    return { hashHex: bytesToHex(destination.hash), scriptType }
  }
  const { version, program } = destination
  const scriptType = witnessTypes[`${version} ${program.length}`]
  return scriptType && { hashHex: bytesToHex(program), scriptType }
}

/** By the version of the witness and the length of what the script commits to. */
const witnessTypes: Readonly<Record<string, ScriptType>> = {
  '0 20': 'p2wpkh',
  '0 32': 'p2wsh',
  '1 32': 'p2tr',
}
