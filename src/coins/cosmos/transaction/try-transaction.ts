import { base64 } from '@scure/base'
import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { NotEnoughBalance } from '#core/errors/coin-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { CoinApiContext, Intent } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { network } from '#core/network/network.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { findKeyType, isCosmosAddress, isValidatorAddress } from '../address.ts'
import {
  CosmosRedelegationInProgress,
  CosmosTooManyRedelegations,
  CosmosTooManyUnbondings,
  CosmosTransactionRefused,
} from '../errors.ts'
import { findAccount, getLcd } from '../node/ask-node.ts'
import { buildContent } from './build-messages.ts'
import { encodeTransaction } from './encode-transaction.ts'

/** The chain would take the transaction for so much gas, or why it would not. */
export type Attempt = { gas: bigint } | { refusal: Error }

/**
 * Lets a node try the transaction. Nothing as long as the intent is not complete; throws when the node
 * cannot do it. Screens ask at every key.
 */
export const tryTransaction = createAsyncCache(
  async (context: CoinApiContext, intent: Intent): Promise<Attempt | undefined> => {
    const { currencyId } = context
    const tried = complete(currencyId, intent)
    if (!tried) return undefined
    const account = await findAccount(context, intent.sender)
    const content = buildContent(currencyId, tried)
    const { sender, senderPublicKey: publicKey } = intent
    const keyType = publicKey && findKeyType(publicKey, sender, currencyId)
    const simulate = (sequence: bigint) =>
      askForGas(
        context,
        encodeTransaction(
          {
            ...content,
            chain_id: '',
            account_number: '0',
            sequence: String(sequence),
            // Without a fee, everything can be sent.
            fee: { amount: [], gas: '0' },
          },
          {
            signature: new Uint8Array(64).fill(1),
            ...(keyType ? { publicKey, keyType } : { keyType: '' }),
          },
        ),
      )
    const attempt = await simulate(account?.sequence ?? 0n)
    // The simulation counts what waits for a block, the account does not.
    const [, expected] = ('refusal' in attempt && sequenceHint.exec(attempt.refusal.message)) || []
    return expected ? simulate(BigInt(expected)) : attempt
  },
  (context, intent) => {
    const { sender, senderPublicKey, type, amount, recipient, valAddress, dstValAddress } = intent
    const own = [
      sender,
      senderPublicKey,
      type,
      String(amount),
      recipient,
      valAddress,
      dstValAddress,
    ]
    return JSON.stringify([context.currencyId, ...own, intent.memo?.value])
  },
  { ttl: 10_000 },
)

const sequenceHint = /account sequence mismatch, expected (\d+)/

/** Fees are shown before anybody has typed an amount or a recipient. */
function complete(currencyId: string, intent: Intent): Intent | undefined {
  const { type, sender, recipient, valAddress = '', dstValAddress = '' } = intent
  const amount = intent.amount > 0n ? intent.amount : 1n
  if (type === 'send') {
    return {
      ...intent,
      amount,
      recipient: isCosmosAddress(recipient, currencyId) ? recipient : sender,
    }
  }
  const validators = type === 'redelegate' ? [valAddress, dstValAddress] : [valAddress]
  const isKnown = validators.every(address => isValidatorAddress(address, currencyId))
  return isKnown ? { ...intent, amount } : undefined
}

const simulation = z.object({ gas_info: z.object({ gas_used: exactNumber }) })

async function askForGas(context: CoinApiContext, transaction: Uint8Array): Promise<Attempt> {
  const url = serviceUrl(await getLcd(context), '/cosmos/tx/v1beta1/simulate')
  const data = { tx_bytes: base64.encode(transaction) }
  try {
    const answer = await network({ method: 'POST', url, data, timeout: 30_000, isQuestion: true })
    return { gas: simulation.parse(answer.data).gas_info.gas_used }
  } catch (thrown) {
    // So nodes say that the transaction itself would fail.
    const { message } = toError(thrown)
    const isRefusal = isHttpError(thrown) && [400, 500].includes(thrown.status ?? 0)
    if (!isRefusal || message.startsWith('status code')) throw thrown
    context.logger('coin-cosmos', 'the node would refuse the transaction', message)
    return { refusal: nameRefusal(message) }
  }
}

const refusals = [
  [/insufficient funds/, NotEnoughBalance],
  [/too many unbonding/, CosmosTooManyUnbondings],
  [/too many redelegation/, CosmosTooManyRedelegations],
  [/redelegation to this validator already in progress/, CosmosRedelegationInProgress],
] as const

function nameRefusal(message: string): Error {
  const [, Known] = refusals.find(([pattern]) => pattern.test(message)) ?? []
  if (Known) return new Known(message)
  return new CosmosTransactionRefused(message, { reason: message })
}
