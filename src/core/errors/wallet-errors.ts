import { defineError, toError } from './typed-error.ts'

export const IncorrectPasswordError = defineError('IncorrectPasswordError')
/** The user left, or something newer took the request's place. */
export const RequestCancelled = defineError('RequestCancelled')
/** Nothing was sent, because the settings forbid it. */
export const DisabledTransactionBroadcastError = defineError('DisabledTransactionBroadcastError')

const SanctionedAddresses = defineError<{ addresses: string[] }>('AddressesSanctionedError')
export class AddressesSanctionedError extends SanctionedAddresses {
  override addresses: string[]

  constructor(message?: string, fields: { addresses: string[] } = { addresses: [] }) {
    super(message, fields)
    this.addresses = fields.addresses
  }
}

const AccountPublicKeyError = defineError('AccountPublicKeyError')
/** For an account whose public key the device has not given yet. */
export function accountPublicKeyError(): Error {
  return new AccountPublicKeyError()
}

type BroadcastErrorFields = { coin: string; network: string; url: string }
export const TransactionBroadcastError = defineError<BroadcastErrorFields>(
  'TransactionBroadcastError',
)

export type BroadcastErrorUrls = {
  faq: string
  txBroadcastErrors: { badTxns: string; blobsLimit: string; txnMempoolConflict: string }
}

const helpPages: [text: string, page: keyof BroadcastErrorUrls['txBroadcastErrors']][] = [
  ['-25: bad-tnxs-inputs-missingorspent', 'badTxns'],
  ['bad-txns-inputs-missingorspent', 'badTxns'],
  ['-25: Missing inputs', 'badTxns'],
  ['blobs limit in txpool is full', 'blobsLimit'],
  ['txn-mempool-conflict', 'txnMempoolConflict'],
]

/** Keeps the node's own words and adds the page that explains them. */
export function toTransactionBroadcastError(
  thrown: unknown,
  urls: BroadcastErrorUrls,
  fields: { coin: string; network: string },
): Error & Partial<BroadcastErrorFields> {
  const { message } = toError(thrown)
  const page = helpPages.find(([text]) => message.includes(text))?.[1]
  const url = page ? urls.txBroadcastErrors[page] : urls.faq
  return new TransactionBroadcastError(message, { ...fields, url }, { cause: thrown })
}
