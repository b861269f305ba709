import {
  Enums_ParticipantPermission,
  Enums_TopologyChangeOp,
  type SigningPublicKey,
  type TopologyMapping,
  TopologyTransaction,
} from '@canton-network/core-ledger-proto'
import {
  computeMultiHashForTopology,
  computeSha256CantonHash,
} from '@canton-network/core-tx-visualizer'
import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'

/** What names a key on the ledger. */
export const toFingerprint = (publicKey: string): string =>
  `1220${bytesToHex(sha256(concatBytes(Uint8Array.of(0, 0, 0, 12), hexToBytes(publicKey))))}`

const toKey = (publicKey: string): SigningPublicKey => ({
  format: 3,
  publicKey: hexToBytes(publicKey),
  scheme: 1,
  usage: [1, 3, 4],
  keySpec: 1,
})

/** The three changes of the ledger that make a party of a key. */
export function writeOnboarding(party: string, publicKey: string, isHostFree = false) {
  const write = (mapping: TopologyMapping['mapping']) => {
    const operation = Enums_TopologyChangeOp.ADD_REPLACE
    const bytes = TopologyTransaction.toBinary({ operation, serial: 1, mapping: { mapping } })
    return { serialized: Buffer.from(bytes).toString('base64') }
  }
  return {
    party_id: party,
    namespace_transaction: write({
      oneofKind: 'namespaceDelegation',
      namespaceDelegation: {
        namespace: toFingerprint(publicKey),
        targetKey: toKey(publicKey),
        isRootDelegation: true,
        restriction: { oneofKind: 'canSignAllMappings', canSignAllMappings: {} },
      },
    }),
    party_to_key_transaction: write({
      oneofKind: 'partyToKeyMapping',
      partyToKeyMapping: { party, threshold: 1, signingKeys: [toKey(publicKey)] },
    }),
    party_to_participant_transaction: write({
      oneofKind: 'partyToParticipant',
      partyToParticipant: {
        party,
        threshold: 1,
        participants: [
          {
            participantUid: `gateway::1220${'9a'.repeat(32)}`,
            permission: isHostFree
              ? Enums_ParticipantPermission.SUBMISSION
              : Enums_ParticipantPermission.CONFIRMATION,
          },
        ],
      },
    }),
    challenge_nonce: 'C0FFEE',
    challenge_deadline: Date.now() + 600_000,
  }
}

export async function hashTopology(transactions: Uint8Array[]): Promise<Uint8Array> {
  const hashes = await Promise.all(transactions.map(bytes => computeSha256CantonHash(11, bytes)))
  return computeSha256CantonHash(55, await computeMultiHashForTopology(hashes))
}

/** Whose party they make. */
export function findKey(transactions: Uint8Array[]): string {
  const mappings = transactions.map(bytes => TopologyTransaction.fromBinary(bytes).mapping?.mapping)
  const own = mappings.find(mapping => mapping?.oneofKind === 'partyToKeyMapping')
  const [key] = own?.partyToKeyMapping.signingKeys ?? []
  return bytesToHex(key?.publicKey ?? new Uint8Array())
}
