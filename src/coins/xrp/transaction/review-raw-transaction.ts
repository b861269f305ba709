import { decode } from 'ripple-binary-codec'
import { BigNumber } from '#core/amounts/big-number.ts'
import { WholeBalanceWarning } from '#core/errors/coin-errors.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { XrpKeysChange } from '../errors.ts'

/** Of any payment. They do not tell what the transaction does. */
const common = new Set([
  'Account',
  'DeliverMax',
  'Sequence',
  'LastLedgerSequence',
  'SigningPubKey',
  'TxnSignature',
  'Signers',
  'NetworkID',
])

/** They say whose signatures move the account's money. */
const changesKeys = new Set(['SetRegularKey', 'SignerListSet', 'DelegateSet'])

type Part = { RawTransaction?: { TransactionType?: unknown } }

type IssuedAmount = { value: string; currency?: string; mpt_issuance_id?: string }

export const reviewRawTransaction: ReviewRawTransaction = ({ transaction }) => {
  const { TransactionType, Amount, Fee, ...others } = decode(transaction) as Record<string, unknown>
  const { Destination, RawTransactions = [] } = others
  // A batch is signed for all that it holds.
  const inner = (RawTransactions as Part[]).map(one => one.RawTransaction?.TransactionType)
  const kinds = [TransactionType, ...inner].map(String)
  const details = Object.entries(others)
    // Where no sum is named, somebody may still get money: all of it, when the account is deleted.
    .filter(([name]) => !common.has(name) && !(Amount && name === 'Destination'))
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
    warnings: [
      ...(kinds.some(kind => changesKeys.has(kind)) ? [new XrpKeysChange()] : []),
      ...(kinds.includes('AccountDelete') ? [new WholeBalanceWarning()] : []),
    ],
  }
}

/** Drops of the ledger's own coin, or of what somebody has issued there. */
const readAmount = (amount: string | IssuedAmount): BigNumber | string =>
  typeof amount === 'string'
    ? new BigNumber(amount)
    : `${amount.value} ${amount.currency ?? amount.mpt_issuance_id}`
