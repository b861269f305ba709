import { BigNumber } from '#core/amounts/big-number.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { getDenom } from '../config.ts'
import type { Coin } from './encode-transaction.ts'
import { readSignDocument } from './sign-raw-operation.ts'

/** What an embedded app has put together. */
export const reviewRawTransaction: ReviewRawTransaction = ({ account, transaction }) => {
  const { msgs, memo, fee, chain_id } = readSignDocument(transaction)
  const denom = getDenom(account.currency.id)
  const writeCoin = (coin: Partial<Coin>) =>
    coin.denom === denom && /^\d{1,80}$/.test(coin.amount ?? '')
      ? new BigNumber(coin.amount ?? 0)
      : writeOther(coin)
  const payments = msgs
    .filter(({ type }) => type === 'cosmos-sdk/MsgSend')
    .flatMap(({ value }) =>
      [value.amount].flat().map(coin => ({
        recipient: String(value.to_address),
        amount: writeCoin(coin as Partial<Coin>),
      })),
    )
  const others = msgs.filter(({ type }) => type !== 'cosmos-sdk/MsgSend')
  const ownFee = fee.amount.find(coin => coin.denom === denom)
  const otherFees = fee.amount.filter(coin => coin !== ownFee)
  return {
    kind: msgs.map(({ type }) => type.replace(/^.*[./]Msg/, '')).join(', '),
    payments,
    details: [
      ['chain_id', chain_id],
      ...others.flatMap(({ value }) =>
        Object.entries(value).map(([name, part]): [string, string] => [
          name,
          typeof part === 'string' ? part : JSON.stringify(part),
        ]),
      ),
      ...otherFees.map((coin): [string, string] => ['fee', writeOther(coin)]),
      ...(memo ? [['memo', memo] as [string, string]] : []),
    ],
    ...(ownFee && { fee: new BigNumber(ownFee.amount) }),
  }
}

const writeOther = ({ amount, denom }: Partial<Coin>): string => `${amount} × ${denom}`
