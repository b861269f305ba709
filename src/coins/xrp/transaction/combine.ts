import { bytesToHex } from '@noble/hashes/utils.js'
import { decodeAccountID } from 'ripple-address-codec'
import { decode, encode } from 'ripple-binary-codec'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApiContext, Crafted } from '#core/model/coin-api.ts'
import { fetchNetworkInfo } from '../node/network-info.ts'
import { findLastLedger } from './craft-transaction.ts'

type SignerEntry = { Signer: { Account: string; SigningPubKey: string; TxnSignature: string } }

/** The fields that matter for signing; the others pass through. */
type RawTransaction = {
  Account?: string
  Fee?: string
  Sequence?: number
  TicketSequence?: number
  LastLedgerSequence?: number
  SigningPubKey?: string
  TxnSignature?: string
  Signers?: SignerEntry[]
}

/** Completes a transaction that was prepared elsewhere, up to the signature. */
export async function craftRawTransaction(
  context: CoinApiContext,
  hex: string,
  sender: string,
  publicKey: string,
  sequence: bigint,
): Promise<Crafted> {
  const transaction = decode(hex) as RawTransaction
  const completed = isMultiSigned(transaction)
    ? addSigner(transaction, sender, publicKey)
    : await complete(context, transaction, { sender, publicKey, sequence })
  return { transaction: encode(completed), validUntilHeight: completed.LastLedgerSequence }
}

/** Its signers agree on every field beforehand. */
function isMultiSigned({ SigningPubKey }: RawTransaction): boolean {
  return SigningPubKey === ''
}

function addSigner(transaction: RawTransaction, Account: string, SigningPubKey: string) {
  for (const field of ['Fee', 'Sequence'] as const) {
    if (transaction[field] === undefined) {
      throw new Error(`${field} is required for multi sign transactions`)
    }
  }
  const own: SignerEntry = { Signer: { Account, SigningPubKey, TxnSignature: '' } }
  const signers = [...(transaction.Signers ?? []), own]
  return { ...transaction, Signers: signers.sort((a, b) => (accountId(a) < accountId(b) ? -1 : 1)) }
}

function accountId({ Signer }: SignerEntry): string {
  return bytesToHex(decodeAccountID(Signer.Account))
}

async function complete(
  context: CoinApiContext,
  transaction: RawTransaction,
  { sender, publicKey, sequence }: { sender: string; publicKey: string; sequence: bigint },
): Promise<RawTransaction> {
  if (transaction.Account !== sender) {
    throw new Error('Sender address does not match the transaction account')
  }
  const { Fee, Sequence, TicketSequence, LastLedgerSequence, SigningPubKey } = transaction
  return {
    ...transaction,
    Fee: Fee ?? String((await fetchNetworkInfo(context)).fee),
    Sequence: TicketSequence ? 0 : Sequence || Number(sequence),
    LastLedgerSequence: LastLedgerSequence ?? (await findLastLedger(context)),
    SigningPubKey: SigningPubKey ?? publicKey,
  }
}

/** Puts the device's signature into the transaction that it signed. */
export function combine(
  _context: CoinApiContext,
  hex: string,
  signatures: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  const signature = takeOnlySignature('XRP', signatures)
  const transaction = decode(hex) as RawTransaction
  if (!isMultiSigned(transaction)) {
    const { SigningPubKey = pubkey } = transaction
    return encode({ ...transaction, SigningPubKey, TxnSignature: signature })
  }
  const own = transaction.Signers?.find(
    ({ Signer }) =>
      Signer.TxnSignature === '' && (!pubkey || isSameHex(Signer.SigningPubKey, pubkey)),
  )
  if (own) own.Signer.TxnSignature = signature
  return encode(transaction)
}

function isSameHex(one: string, other: string): boolean {
  return one.toLowerCase() === other.toLowerCase()
}
