import { serializeSignDoc } from '@cosmjs/amino'
import { AminoTypes, createDefaultAminoConverters, defaultRegistryTypes } from '@cosmjs/stargate'
import { hexToBytes } from '@noble/hashes/utils.js'
import { PubKey } from 'cosmjs-types/cosmos/crypto/secp256k1/keys'
import { SignMode } from 'cosmjs-types/cosmos/tx/signing/v1beta1/signing'
import { AuthInfo, TxBody, TxRaw } from 'cosmjs-types/cosmos/tx/v1beta1/tx'
import { expect, test } from 'vitest'
import type { Intent } from '#core/model/coin-api.ts'
import { buildContent } from './build-messages.ts'
import { encodeTransaction, writeSignDocument } from './encode-transaction.ts'

const sender = 'cosmos19rl4cm2hmr8afy4kldpxz3fka4jguq0auqdal4'
const intent: Intent = {
  intentType: 'staking',
  type: 'send',
  sender,
  recipient: 'cosmos1kuy2ts23qg4f9nrqshufzmz34f8upcpguwdk2k',
  amount: 9007199254740993n,
  asset: { type: 'native' },
  memo: { type: 'string', value: 'Rent & <more> “é”' },
  valAddress: 'cosmosvaloper1sjllsnramtg3ewxqwwrwjxfgc4n4ef9u2lcnj0',
  dstValAddress: 'cosmosvaloper14lultfckehtszvzw4ehu0apvsr77afvyju5zzy',
}
const publicKey = `02${'ab'.repeat(32)}`
const signature = new Uint8Array(64).fill(7)
const keyType = '/cosmos.crypto.secp256k1.PubKey'

const aminoTypes = new AminoTypes(createDefaultAminoConverters())
const codecs = new Map(defaultRegistryTypes)

test.each(['send', 'delegate', 'undelegate', 'redelegate', 'claimReward', 'compoundReward'])(
  '%s: what is signed and what is sent agree with the chain’s own libraries',
  type => {
    const document = {
      ...buildContent('cosmos', { ...intent, type }),
      chain_id: 'cosmoshub-4',
      account_number: '0',
      sequence: '12',
      fee: { amount: [{ denom: 'uatom', amount: '830' }], gas: '33200' },
    }
    expect(writeSignDocument(document)).toBe(new TextDecoder().decode(serializeSignDoc(document)))
    // The chain does this, too, which its library has overlooked.
    const lines = { ...document, memo: 'a\u2028b' }
    expect(writeSignDocument(lines)).toContain('"memo":"a\\u2028b"')

    const messages = document.msgs.map(message => {
      const { typeUrl, value } = aminoTypes.fromAmino(message)
      const codec = codecs.get(typeUrl) as { encode(value: object): { finish(): Uint8Array } }
      return { typeUrl, value: codec.encode(value).finish() }
    })
    const key = PubKey.encode({ key: hexToBytes(publicKey) }).finish()
    const mode = SignMode.SIGN_MODE_LEGACY_AMINO_JSON
    const signer = {
      publicKey: { typeUrl: keyType, value: key },
      modeInfo: { single: { mode } },
      sequence: 12n,
    }
    const fee = { amount: document.fee.amount, gasLimit: 33200n }
    const expected = TxRaw.fromPartial({
      bodyBytes: TxBody.encode(TxBody.fromPartial({ messages, memo: document.memo })).finish(),
      authInfoBytes: AuthInfo.encode(AuthInfo.fromPartial({ signerInfos: [signer], fee })).finish(),
      signatures: [signature],
    })
    const encoded = encodeTransaction(document, { publicKey, keyType, signature })
    expect(encoded).toEqual(TxRaw.encode(expected).finish())
  },
)
