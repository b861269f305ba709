import { decode } from 'ripple-binary-codec'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { XrpKeysChange } from '../errors.ts'

/** Of any payment. They do not tell what the transaction does. */
const common = new Set([
  'TransactionType',
  'Account',
  'Destination',
  'Amount',
  'DeliverMax',
  'Fee',
  'Sequence',
  'LastLedgerSequence',
  'SigningPubKey',
  'TxnSignature',
  'Signers',
  'NetworkID',
])

/** They say whose signatures move the account's money. */
const changesKeys = new Set(['SetRegularKey', 'SignerListSet', 'DelegateSet'])

type IssuedAmount = { value: string; currency: string }

export const reviewRawTransaction: ReviewRawTransaction = ({ transaction }) => {
  const { TransactionType, Destination, Amount, Fee, ...others } = decode(transaction) as Record<
    string,
    unknown
  >
  const details = Object.entries(others)
    .filter(([name]) => !common.has(name))
    .map(([name, value]): [string, string] => [
      name,
      typeof value === 'string' ? value : JSON.stringify(value),
    ])
  return {
    kind: String(TransactionType),
    payments: Amount
      ? [
          {
            amount: readAmount(Amount as string | IssuedAmount),
            ...(typeof Destination === 'string' && { recipient: Destination }),
          },
        ]
      : [],
    ...(typeof Fee === 'string' && { fee: new BigNumber(Fee) }),
    details,
    warnings: changesKeys.has(String(TransactionType)) ? [new XrpKeysChange()] : [],
  }
}

/** Drops of the ledger's own coin, or of what somebody has issued there. */
const readAmount = (amount: string | IssuedAmount): BigNumber | string =>
  typeof amount === 'string' ? new BigNumber(amount) : `${amount.value} ${amount.currency}`
