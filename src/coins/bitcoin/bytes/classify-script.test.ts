import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { p2pkh, p2sh, p2tr, p2wpkh, p2wsh } from '@scure/btc-signer'
import { expect, test } from 'vitest'
import { classifyScript } from './classify-script.ts'

const pubkey = hexToBytes('0330d54fd0dd420a6e5f8d3624f5f3482cae350f79d5f0753bf5beef9c2d91af3c')
const byKey = p2wpkh(pubkey)

test.each([
  ['p2pkh', p2pkh(pubkey).script, p2pkh(pubkey).hash],
  ['p2sh', p2sh(byKey).script, p2sh(byKey).hash],
  ['p2wpkh', byKey.script, byKey.hash],
  ['p2wsh', p2wsh(p2pkh(pubkey)).script, p2wsh(p2pkh(pubkey)).hash],
  ['p2tr', p2tr(pubkey.slice(1)).script, p2tr(pubkey.slice(1)).tweakedPubkey],
])('a script of the kind %s', (scriptType, script, hash = new Uint8Array()) => {
  expect(classifyScript(script)).toEqual({ scriptType, hashHex: bytesToHex(hash) })
  expect(classifyScript(script.slice(1))).toBeUndefined()
})
