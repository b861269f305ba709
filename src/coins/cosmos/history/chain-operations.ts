import { base64 } from '@scure/base'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { toAddress } from '../address.ts'
import { getDenom } from '../config.ts'
import type { TransactionRecord } from '../node/search-transactions.ts'
import { listMessageEvents, listRecords, sumAmounts } from './movements.ts'

type Coin = { denom: string; amount: string }
type Message = Record<string, unknown>
type StakeDetails = { validators: { address: string; amount: string }[]; sourceValidator?: string }

const stakingTypes = [
  ['MsgDelegate', 'DELEGATE'],
  ['MsgUndelegate', 'UNDELEGATE'],
  ['MsgBeginRedelegate', 'REDELEGATE'],
] as const

/** What a transaction did for the address. Events tell the sums, messages only the kind. */
export function toChainOperations(
  record: TransactionRecord,
  address: string,
  currencyId: string,
): ChainOperation[] {
  const denom = getDenom(currencyId)
  const { body, auth_info } = record.tx
  const { fee, signer_infos } = auth_info
  const messages = body.messages.flatMap(unwrap)
  const signerAddress = findSigner(record, currencyId)
  const payer = fee.granter || fee.payer || signerAddress
  const isPayer = payer === address
  const isFailed = !!record.code
  const [signer] = signer_infos
  const memo = body.memo ? { memo: body.memo } : {}
  const common = {
    id: record.txhash,
    asset: { type: 'native' },
    tx: {
      hash: record.txhash,
      block: { height: record.height, hash: '', time: record.timestamp },
      fees: sumCoins(fee.amount, denom),
      ...(payer && { feesPayer: payer }),
      date: record.timestamp,
      failed: isFailed,
    },
  }
  const sent = {
    ...memo,
    ...(signer && signerAddress === address && { sequence: signer.sequence }),
  }
  const payment: ChainOperation = {
    ...common,
    type: 'FEES',
    value: 0n,
    senders: [address],
    recipients: [],
    details: sent,
  }
  // An entry of its own only where no other one bears it.
  const fees = isPayer ? [payment] : []
  if (isFailed) return fees

  const own = messages.filter(message => message.delegator_address === address)
  const { reward, rest, otherRewards, payers, payees } = readSums(record, own, address, denom)
  const stakes = stakingTypes.flatMap(([name, type]): ChainOperation[] => {
    const found = own.filter(message => isNamed(message, name))
    if (found.length === 0) return []
    const details = describeStakes(found)
    const recipients = details.validators.map(validator => validator.address)
    // What is staked stays in the balance.
    return [{ ...payment, type, recipients, details: { ...sent, ...details } }]
  })
  const hasOthers = Object.keys(otherRewards).length > 0
  return [
    ...stakes,
    reward > 0n || hasOthers
      ? {
          ...payment,
          type: 'REWARD',
          value: reward,
          // Rewards that are staked again at once come from two messages of one validator.
          senders: [
            ...new Set(
              own.map(({ validator_address, validator_src_address }) =>
                String(validator_address ?? validator_src_address ?? ''),
              ),
            ),
          ],
          recipients: [address],
          details: { ...sent, ...(hasOthers && { otherRewards }) },
        }
      : undefined,
    rest > 0n
      ? {
          ...payment,
          type: 'IN',
          value: rest,
          senders: payers,
          recipients: [address],
          details: memo,
        }
      : undefined,
    rest < 0n ? { ...payment, type: 'OUT', value: -rest, recipients: payees } : undefined,
    ...fees,
  ].filter(operation => operation !== undefined)
}

/** What came and went. Rewards and what was staked are no payments. */
function readSums(record: TransactionRecord, own: Message[], address: string, denom: string) {
  const events = listMessageEvents(record)
  const transfers = listRecords(events, 'transfer')
  // The oldest blocks tell of transfers only, and nothing of coins that are staked.
  const isOlder = !events.some(({ type }) => type === 'coin_spent' || type === 'coin_received')
  const received = isOlder
    ? transfers.filter(({ recipient }) => recipient === address)
    : listRecords(events, 'coin_received').filter(({ receiver }) => receiver === address)
  const spent = isOlder
    ? transfers.filter(({ sender }) => sender === address)
    : listRecords(events, 'coin_spent').filter(({ spender }) => spender === address)
  // Every change of a stake pays its rewards, too.
  const claims = listRecords(events, 'withdraw_rewards').filter(
    ({ delegator = address }) => own.length > 0 && delegator === address,
  )
  const rewards = sumAmounts(claims)
  const income = sumAmounts(received).get(denom) ?? 0n
  // They may go to another address.
  const reward = income - positive(income - (rewards.get(denom) ?? 0n))
  rewards.delete(denom)
  const expense = sumAmounts(spent).get(denom) ?? 0n
  const asked = own
    .filter(message => isNamed(message, 'MsgDelegate'))
    .reduce((sum, { amount }) => sum + sumCoins([amount as Coin], denom), 0n)
  // Babylon once took the coins only when the epoch had ended.
  const staked = asked < expense ? asked : expense
  return {
    reward,
    otherRewards: Object.fromEntries([...rewards].map(([name, sum]) => [name, String(sum)])),
    rest: income - expense + staked - reward,
    payers: listPartners(events, address, [
      ['fungible_token_packet', 'receiver', 'sender'],
      ['transfer', 'recipient', 'sender'],
    ]),
    payees: listPartners(events, address, [
      ['ibc_transfer', 'sender', 'receiver'],
      ['transfer', 'sender', 'recipient'],
    ]),
  }
}

/** Some messages hold others: those of Babylon's queue, and what is done for somebody else. */
function unwrap(message: Message): Message[] {
  const { msg, msgs } = message
  if (Array.isArray(msgs)) return msgs.flatMap(unwrap)
  return msg instanceof Object ? [{ ...(msg as Message), '@type': message['@type'] }] : [message]
}

const isNamed = (message: Message, name: string) =>
  String(message['@type']).replace('Wrapped', '').endsWith(`.${name}`)

/** The first one pays the fee. Each kind of message names him in another way, but his key is always there. */
function findSigner({ tx }: TransactionRecord, currencyId: string): string | undefined {
  const { '@type': keyType, key } = tx.auth_info.signer_infos[0]?.public_key ?? {}
  const address = keyType && key && toAddress(base64.decode(key), keyType, currencyId)
  return address || findNamedSigner(tx.body.messages[0] ?? {})
}

function findNamedSigner(message: Message): string | undefined {
  const [inner = message] = unwrap(message)
  const { from_address, delegator_address, sender, signer, grantee } = { ...inner, ...message }
  const found = grantee ?? from_address ?? delegator_address ?? sender ?? signer
  return typeof found === 'string' ? found : undefined
}

function describeStakes(messages: Message[]): StakeDetails {
  const [first = {}] = messages
  return {
    validators: messages.map(({ validator_dst_address, validator_address, amount }) => ({
      address: String(validator_dst_address ?? validator_address),
      amount: (amount as Coin).amount,
    })),
    ...(typeof first.validator_src_address === 'string' && {
      sourceValidator: first.validator_src_address,
    }),
  }
}

const sumCoins = (coins: Coin[], denom: string): bigint =>
  coins.reduce((sum, coin) => (coin.denom === denom ? sum + BigInt(coin.amount) : sum), 0n)

/**
 * The other side of the address' movements, by the first event that names one. Between two chains, coins
 * move to and from an account of the chain itself.
 */
function listPartners(
  events: TransactionRecord['events'],
  address: string,
  kinds: [type: string, own: string, other: string][],
): string[] {
  for (const [type, own, other] of kinds) {
    const found = listRecords(events, type).filter(record => record[own] === address)
    if (found.length > 0) return [...new Set(found.map(record => record[other] ?? ''))]
  }
  return []
}
