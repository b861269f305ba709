import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppAddress, readSignature } from '#device/commands/app-replies.ts'
import type { AppApdu } from '#device/commands/app-request.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { fingerprintOf } from './address.ts'
import { PARTY_MARK } from './transaction/broadcast.ts'
import { encodeForDevice } from './transaction/device-messages.ts'
import { getActors, readPreparedTransaction } from './transaction/prepared-transaction.ts'
import { buildChallenge, listTopologyTransactions, readOnboarding } from './transaction/topology.ts'

// UNVERIFIED: nobody has tried any of these commands with a real device app.

/** What a part of the request is, by the first parameter of its commands. */
const kinds = {
  path: 0,
  transaction: 1,
  node: 2,
  metadata: 3,
  inputContract: 4,
  topology: 5,
  challenge: 6,
  /** Without data: nothing else follows. */
  end: 7,
}
type Part = [kind: keyof typeof kinds, data: Uint8Array]

/** The network names the party, so the device shows what follows from its key. */
function readKey(reply: ApduParser) {
  const { publicKey, address } = readAppAddress(reply)
  if (address !== fingerprintOf(publicKey)) {
    throw new InvalidDeviceResponseError(`${address} does not follow from the app's key`)
  }
  return { publicKey, address: publicKey }
}

export const cantonSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0xe0 })
  return {
    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: 0x02, p1: Number(verify), data: serializeDerivationPath(path) }],
        readKey,
        verify ? 'VerifyAddress' : 'None',
      ),

    async signTransaction(path: string, crafted: string) {
      const { party, parts } = describe(crafted)
      const request: Part[] = [['path', serializeDerivationPath(path)], ...parts]
      const apdus = [...request.flatMap(toCommands), { ins: 0x04, p1: kinds.end }]
      const signature = await app.ask(apdus, readSignature, 'SignTransaction')
      return bytesToHex(signature) + PARTY_MARK + party
    },
  }
})

const toCommands = ([kind, data]: Part): AppApdu[] =>
  splitInChunks(data).map(({ chunkedData, more }) => ({
    ins: 0x04,
    p1: kinds[kind],
    p2: Number(more),
    data: chunkedData,
  }))

function describe(crafted: string): { party: string; parts: Part[] } {
  const onboarding = readOnboarding(crafted)
  if (onboarding) {
    const challenge = buildChallenge(onboarding)
    return {
      party: onboarding.party_id,
      parts: [
        ...listTopologyTransactions(onboarding).map((data): Part => ['topology', data]),
        ...(challenge ? [['challenge', toBytes(challenge)] satisfies Part] : []),
      ],
    }
  }
  const prepared = readPreparedTransaction(crafted)
  const { damlTransaction, nodes, metadata, inputContracts } = encodeForDevice(prepared)
  return {
    party: getActors(prepared)[0] ?? '',
    parts: [
      ['transaction', damlTransaction],
      ...nodes.map((data): Part => ['node', data]),
      ['metadata', metadata],
      ...inputContracts.map((data): Part => ['inputContract', data]),
    ],
  }
}

/** A nonce need not be hexadecimal. */
const toBytes = (challenge: string) =>
  /^(?:[0-9a-f]{2})+$/.test(challenge) ? hexToBytes(challenge) : utf8ToBytes(challenge)
