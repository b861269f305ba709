import { deriveAddress, type Payment, verifySignature } from 'xrpl'
import type { ChainAccount } from '../../account-chain.ts'

/** In drops. */
export const FEE = 10n
export const RESERVE = 1_000_000n

type Submission = {
  blob: string
  payment: Payment
  sender?: ChainAccount | undefined
  recipient?: ChainAccount | undefined
  needsTag: boolean
  ledgerIndex: number
}

const messages = {
  tesSUCCESS: 'The transaction was applied. Only final in a validated ledger.',
  temBAD_SIGNATURE: 'Malformed: Bad signature.',
  terNO_ACCOUNT: 'The source account does not exist.',
  tefBAD_AUTH: "Transaction's public key is not authorized.",
  tefMAX_LEDGER: 'Ledger sequence too high.',
  tefPAST_SEQ: 'This sequence number has already passed.',
  terPRE_SEQ: 'Missing/inapplicable prior transaction.',
  telINSUF_FEE_P: 'Fee insufficient.',
  tecDST_TAG_NEEDED: 'A destination tag is required.',
  tecNO_DST_INSUF_XRP: 'Destination does not exist. Too little XRP sent to create it.',
  tecUNFUNDED_PAYMENT: 'Insufficient XRP balance to send.',
}
export type Result = keyof typeof messages

export function describeResult(result: Result) {
  return { engine_result: result, engine_result_message: messages[result] }
}

/** Whether a ledger takes the payment; those that fail with "tec" still cost their fee. */
export function isTaken(result: Result): boolean {
  return /^te[sc]/.test(result)
}

export function judge(submission: Submission): Result {
  const { blob, payment, sender, recipient, needsTag, ledgerIndex } = submission
  const { Account, SigningPubKey = '', Sequence = 0, LastLedgerSequence = Infinity } = payment
  const fee = BigInt(payment.Fee ?? 0)
  const amount = BigInt(String(payment.Amount))

  if (!verifySignature(blob)) return 'temBAD_SIGNATURE'
  if (!sender) return 'terNO_ACCOUNT'
  if (deriveAddress(SigningPubKey) !== Account) return 'tefBAD_AUTH'
  if (LastLedgerSequence < ledgerIndex) return 'tefMAX_LEDGER'
  if (Sequence < sender.sequence) return 'tefPAST_SEQ'
  if (Sequence > sender.sequence) return 'terPRE_SEQ'
  if (fee < FEE) return 'telINSUF_FEE_P'
  if (needsTag && payment.DestinationTag === undefined) return 'tecDST_TAG_NEEDED'
  if (!recipient && amount < RESERVE) return 'tecNO_DST_INSUF_XRP'
  return sender.balance - amount - fee < RESERVE ? 'tecUNFUNDED_PAYMENT' : 'tesSUCCESS'
}
