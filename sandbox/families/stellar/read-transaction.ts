import { MuxedAccount, Networks, Transaction, xdr } from '@stellar/stellar-base'

/** What the device signs: the name of the network, and the transaction. */
export function readPayload(payload: Uint8Array): Transaction {
  const signed = xdr.TransactionSignaturePayload.fromXDR(Buffer.from(payload))
  const tx = signed.taggedTransaction().value() as xdr.Transaction
  const envelope = new xdr.TransactionV1Envelope({ tx, signatures: [] })
  return new Transaction(xdr.TransactionEnvelope.envelopeTypeTx(envelope), Networks.PUBLIC)
}

/** The account behind an address with a number. */
export const toAccount = (address: string): string =>
  address.startsWith('M')
    ? MuxedAccount.fromAddress(address, '0').baseAccount().accountId()
    : address
