import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { uint32Bytes } from '#core/derivation/derivation-path.ts'
import { UntrueChainData } from '#core/errors/coin-errors.ts'
import { fingerprintOf, hashFor, isPartyOfKey, MULTIHASH } from '../address.ts'
import type { OnboardingRecord } from '../node/gateway.ts'
import { int64, sized } from './hash-prepared.ts'
import { type Message, readMessage } from './read-message.ts'

const TRANSACTION_PURPOSE = 11
const TOGETHER_PURPOSE = 55

const multihash = (purpose: number, content: Uint8Array) =>
  concatBytes(MULTIHASH, hashFor(purpose, content))

/** Those that the device signs, in its order. */
export const listTopologyTransactions = (onboarding: OnboardingRecord): Uint8Array[] =>
  [
    onboarding.namespace_transaction,
    onboarding.party_to_key_transaction,
    onboarding.party_to_participant_transaction,
  ].flatMap(transaction => (transaction ? [base64.decode(transaction.serialized)] : []))

/** One signature stands for all of them. */
export function hashOnboarding(onboarding: OnboardingRecord): Uint8Array {
  const hashes = listTopologyTransactions(onboarding)
    .map(transaction => multihash(TRANSACTION_PURPOSE, transaction))
    .sort((a, b) => (bytesToHex(a) < bytesToHex(b) ? -1 : 1))
  const all = concatBytes(uint32Bytes([hashes.length]), ...hashes.map(sized))
  return multihash(TOGETHER_PURPOSE, all)
}

const ADD = 1n
/** May submit transactions without the party's signature. */
const MAY_SUBMIT = 1n
const isHostOnly = (participant: Message) => participant.number(2) > MAY_SUBMIT

const fields = { namespace: 1, participants: 9, keys: 16 }

/**
 * The device signs whatever the gateway has named, and cannot tell whose party it makes: all keys must be
 * its own, and the party must follow from it.
 */
export function checkOnboarding(onboarding: OnboardingRecord, publicKey: string): void {
  const { party_id: party } = onboarding
  const isOwnKey = (key: Message) => bytesToHex(key.find(3) ?? new Uint8Array()) === publicKey
  const isOwn = (transaction: Uint8Array): boolean => {
    const change = readMessage(transaction)
    if (change.number(1) !== ADD) return false
    const mapping = change.message(3)
    const { number = 0 } = mapping.chosen() ?? {}
    const content = mapping.message(number)
    switch (number) {
      case fields.namespace:
        return content.text(1) === fingerprintOf(publicKey) && isOwnKey(content.message(2))
      case fields.keys:
        return content.text(1) === party && content.has(4) && content.messages(4).every(isOwnKey)
      case fields.participants:
        return content.text(1) === party && content.messages(3).every(isHostOnly)
      default:
        return false
    }
  }
  if (!isPartyOfKey(party, publicKey) || !listTopologyTransactions(onboarding).every(isOwn)) {
    throw new UntrueChainData('The network has prepared an account for another key')
  }
}

/** By it the gateway knows that the signature is fresh. */
export function buildChallenge({
  challenge_nonce: nonce,
  challenge_deadline: deadline,
}: OnboardingRecord): string | undefined {
  if (!nonce || deadline === undefined || !Number.isSafeInteger(deadline)) return undefined
  return `18${nonce.toLowerCase()}${bytesToHex(int64(BigInt(deadline)))}`
}

export const toText = (onboarding: OnboardingRecord): string => JSON.stringify(onboarding)

/** What was crafted is either this, or a transaction of the ledger in base64. */
export const readOnboarding = (crafted: string): OnboardingRecord | undefined =>
  crafted.startsWith('{') ? JSON.parse(crafted) : undefined
