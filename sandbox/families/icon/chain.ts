import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha3_256 } from '@noble/hashes/sha3.js'
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import { base64 } from '@scure/base'
import { createAccountChain } from '../../account-chain.ts'
import { hashOf } from '../../services/hash.ts'
import { keyToAddress } from './icon-app.ts'
import { type SentTransfer, writeSignedText } from './signed-text.ts'

export type Paid = { from: string; to: string; value: bigint; fee: bigint }

export const STEPS = 100_000n
export const STEP_PRICE = 12_500_000_000n
/** Microseconds by which a clock may be wrong, and in which a payment must arrive. */
const TOLERANCE = 5 * 60 * 1_000_000

const bank = `hx${hashOf('icon bank').slice(0, 40)}`

export function createIconChain() {
  const chain = createAccountChain<Paid>({ [bank]: 10n ** 27n })
  const accept = (hash: string, transaction: Paid) => {
    const { from: sender, to: recipient, value: amount, fee } = transaction
    chain.accept({ hash, transaction, sender, fee, recipient, amount })
  }
  let count = 0
  return {
    ...chain,
    /** From somebody else. */
    pay: (to: string, value: bigint) =>
      accept(`0x${hashOf(`icon ${count++}`)}`, { from: bank, to, value, fee: 0n }),

    /** The name of the payment, or why nobody takes it. */
    submit({ signature, ...sent }: SentTransfer & { signature: string }) {
      const digest = sha3_256(utf8ToBytes(writeSignedText(sent)))
      const hash = `0x${bytesToHex(digest)}`
      const proof = base64.decode(signature)
      const key = secp256k1.Signature.fromBytes(proof.slice(0, 64), 'compact')
        .addRecoveryBit(proof[64] ?? 0)
        .recoverPublicKey(digest)
      const { from, to } = sent
      const value = BigInt(sent.value)
      const fee = STEPS * STEP_PRICE
      if (keyToAddress(key.toBytes(false)) !== from) return { refusal: 'InvalidSignature' }
      if (sent.nid !== '0x1' || sent.version !== '0x3') return { refusal: 'InvalidNetwork' }
      if (BigInt(sent.stepLimit) < STEPS) return { refusal: 'OutOfStep' }
      if (Math.abs(Number(sent.timestamp) - Date.now() * 1000) > TOLERANCE) {
        return { refusal: 'Expired' }
      }
      if (chain.hasTransaction(hash)) return { refusal: 'DuplicateTransaction' }
      if ((chain.getCurrentAccount(from)?.balance ?? 0n) < value + fee) {
        return { refusal: 'OutOfBalance' }
      }
      accept(hash, { from, to, value, fee })
      return { hash }
    },
  }
}

export type IconChain = ReturnType<typeof createIconChain>
