import { PreparedTransaction } from '@canton-network/core-ledger-proto'
import { hashPreparedTransaction } from '@canton-network/core-tx-visualizer'
import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { groupBy } from '#core/collections/group-by.ts'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import { AMULET, type CantonLedger, Refusal, toDecimal } from './ledger.ts'
import { findKey, hashTopology, toFingerprint, writeOnboarding } from './onboarding.ts'
import { readTransaction } from './read-transaction.ts'
import { packages, randomId, writeTransaction } from './write-transaction.ts'

/** Fewer than there are, so that the wallet has to turn pages. */
const PAGE_SIZE = 3

/** What the gateway does once, in place of what it was asked for. */
export type Lies = {
  next?: 'party' | 'host' | 'recipient' | 'amount' | 'package' | 'offer' | undefined
}

type TransferRequest = {
  type: string
  contract_id: string
  recipient: string
  amount: string
  execute_before_secs: number
  instrument_id: string
  instrument_admin?: string
  reason?: string
}

const choices: Record<string, string> = {
  'transfer-offer-accept': 'TransferInstruction_Accept',
  'transfer-offer-reject': 'TransferInstruction_Reject',
  'transfer-offer-withdraw': 'TransferInstruction_Withdraw',
}

export function createGatewayService(
  ledger: CantonLedger,
  lies: Lies,
  thief: { party: string; publicKey: string },
): SandboxService {
  const isLie = (lie: Lies['next']): boolean => {
    if (lies.next !== lie) return false
    lies.next = undefined
    return true
  }
  const find = (party = '') => {
    ledger.keepTime()
    if (!ledger.getState().parties.has(party)) throw failure(404, 'Nobody has this party')
    return ledger.getState()
  }
  const runOrRefuse = (run: () => void) => {
    try {
      run()
    } catch (error) {
      throw error instanceof Refusal ? failure(400, error.message) : error
    }
  }
  const checkSignature = (signature: string, hash: Uint8Array, publicKey = '') => {
    if (!publicKey || !ed25519.verify(hexToBytes(signature), hash, hexToBytes(publicKey))) {
      throw failure(400, 'The signature is wrong')
    }
  }

  return jsonService('canton-gateway', {
    '/v1/ledger-end'() {
      ledger.keepTime()
      return ledger.getBlock()
    },
    '/v1/parties'({ fingerprint }) {
      ledger.keepTime()
      const { parties } = ledger.getState()
      const found = [...parties].filter(([party]) => party.endsWith(`::${fingerprint}`))
      return {
        parties: found.map(([party_id, { isOnboarded }]) => ({
          party_id,
          is_onboarded: isOnboarded,
        })),
      }
    },
    '/v1/parties/:party/balances'({ party }) {
      const own = find(party).coins.filter(({ owner }) => owner === party)
      const groups = groupBy(own, ({ instrument: { id, admin }, offer }) =>
        JSON.stringify([id, admin, !!offer]),
      )
      return {
        balances: [...groups].map(([key, coins]) => {
          const [instrument_id, admin_id, locked] = JSON.parse(key)
          const amount = coins.reduce((sum, coin) => sum + coin.amount, 0n)
          return {
            instrument_id,
            admin_id,
            locked,
            amount: String(amount),
            utxo_count: coins.length,
          }
        }),
      }
    },
    '/v1/parties/:party/offers'({ party }) {
      const own = [...find(party).offers.values()].filter(
        ({ sender, receiver }) => sender === party || receiver === party,
      )
      return {
        offers: own.map(({ contractId, sender, receiver, amount, instrument, expiresAt }) => ({
          contract_id: contractId,
          sender,
          receiver,
          instrument_id: instrument.id,
          instrument_admin: instrument.admin,
          amount: String(amount),
          expires_at_micros: Number(expiresAt),
        })),
      }
    },
    '/v1/parties/:party/operations'({ party = '', cursor, from_height }) {
      find(party)
      const all = ledger.listEntries(party, Number(from_height))
      const start = Number(cursor ?? 0)
      const end = start + PAGE_SIZE
      return {
        operations: all.slice(start, end),
        ...(end < all.length && { next: String(end) }),
      }
    },
    '/v1/transactions/:hash'({ hash = '' }) {
      ledger.keepTime()
      return ledger.has(hash) ? { hash } : failure(404, 'Nobody knows this transaction')
    },

    'POST /v1/parties/:party/transactions/prepare'({ party = '' }, body) {
      const request = body as TransferRequest
      const packageId = isLie('package') ? packages.foreign : undefined
      const choice = choices[request.type]
      if (choice) {
        const others = [...ledger.getState().offers.keys()].filter(id => id !== request.contract_id)
        const contractId = isLie('offer') ? (others[0] ?? '') : request.contract_id
        const offer = ledger.getOffer(contractId)
        if (!offer) return failure(404, 'Nobody offers that any more')
        const transfer = {
          ...offer,
          amount: toDecimal(offer.amount),
          executeBefore: offer.expiresAt,
        }
        return answer(writeTransaction({ party, choice, contractId, transfer, packageId }))
      }
      const seconds = BigInt(request.execute_before_secs)
      const amount = BigInt(request.amount) * (isLie('amount') ? 2n : 1n)
      return answer(
        writeTransaction({
          party,
          choice: 'TransferFactory_Transfer',
          contractId: randomId(),
          packageId,
          transfer: {
            sender: party,
            receiver: isLie('recipient') ? thief.party : request.recipient,
            amount: toDecimal(amount),
            instrument: {
              id: request.instrument_id,
              admin: request.instrument_admin ?? AMULET.admin,
            },
            executeBefore: (BigInt(Date.now()) + seconds * 1000n) * 1000n,
            reason: request.reason,
          },
        }),
      )
    },
    async 'POST /v1/parties/:party/transactions/submit'({ party = '' }, body) {
      const { serialized, signature } = body as { serialized: string; signature: string }
      const hash = await hashPreparedTransaction(serialized, 'hex')
      const prepared = PreparedTransaction.fromBinary(Buffer.from(serialized, 'base64'))
      checkSignature(signature, hexToBytes(hash), ledger.getParty(party)?.publicKey)
      if (ledger.has(hash)) return failure(409, 'Known already')
      runOrRefuse(() => ledger.run(hash, readTransaction(prepared)))
      return { update_id: randomId() }
    },

    'POST /v1/onboarding/prepare'(_query, body) {
      const { public_key: publicKey } = body as { public_key: string }
      if (isLie('party')) return writeOnboarding(thief.party, thief.publicKey)
      const fingerprint = toFingerprint(publicKey)
      const known = [...ledger.getState().parties.keys()].find(one => one.endsWith(fingerprint))
      const party = known ?? `harbour-${fingerprint.slice(4, 12)}::${fingerprint}`
      return writeOnboarding(party, publicKey, isLie('host'))
    },
    async 'POST /v1/parties/:party/onboarding'({ party = '' }, body) {
      const { signature, ...onboarding } = body as ReturnType<typeof writeOnboarding> & {
        signature: string
      }
      const transactions = [
        onboarding.namespace_transaction,
        onboarding.party_to_key_transaction,
        onboarding.party_to_participant_transaction,
      ].map(({ serialized }) => new Uint8Array(Buffer.from(serialized, 'base64')))
      const hash = await hashTopology(transactions)
      const publicKey = findKey(transactions)
      if (toFingerprint(publicKey) !== party.split('::')[1]) return failure(400, 'Another key')
      checkSignature(signature, hash, publicKey)
      if (ledger.has(bytesToHex(hash))) return failure(409, 'Known already')
      ledger.onboard(bytesToHex(hash), party, publicKey)
      return {}
    },
  })

  function answer(transaction: Uint8Array) {
    return { serialized: Buffer.from(transaction).toString('base64'), json: {}, hash: '' }
  }
}
