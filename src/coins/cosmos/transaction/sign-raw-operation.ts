import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { cosmosSigner } from '../signer.ts'
import { type SignDocument, writeSignDocument } from './encode-transaction.ts'

const feeForm = 'signDoc.fee must have { amount: [], gas }'
const numberForm = 'signDoc.account_number and sequence must be strings'
const messagesForm = 'signDoc.msgs must be a non-empty array'
const coin = z.looseObject({ denom: z.string(feeForm), amount: z.string(feeForm) }, feeForm)
const message = z.looseObject(
  { type: z.string(messagesForm), value: z.record(z.string(), z.unknown(), messagesForm) },
  messagesForm,
)
const document = z.looseObject(
  {
    chain_id: z.string('signDoc.chain_id must be a string'),
    account_number: z.string(numberForm),
    sequence: z.string(numberForm),
    memo: z.string('signDoc.memo must be a string'),
    fee: z.looseObject({ amount: z.array(coin, feeForm), gas: z.string(feeForm) }, feeForm),
    msgs: z.array(message, messagesForm).min(1, messagesForm),
  },
  'signDoc must be a JSON object',
)

/** What an embedded app wants to have signed. */
export function readSignDocument(text: string): SignDocument {
  const { data, error } = document.safeParse(parse(text))
  if (data) return data
  throw new TypeError(`signRawOperation: ${error.issues[0]?.message}`)
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    throw new Error(`signRawOperation: transaction is not valid JSON (${toError(error).message})`)
  }
}

/** Gives the bare signature: whoever asks for it knows the rest, and sends it. */
export const signRawOperation: NonNullable<GenericBridgeHooks['signRawOperation']> = ({
  account,
  deviceId,
  transaction,
}) =>
  streamJob<SignOperationEvent>(async (emit, signal) => {
    const { id: accountId, currency, freshAddress, freshAddressPath: path } = account
    const text = writeSignDocument(readSignDocument(transaction))
    const signature = await cosmosSigner.context(
      deviceId,
      async signer => {
        const { address } = await signer.getAddress(path)
        if (address !== freshAddress) throw new WrongDeviceForAccount()
        emit({ type: 'device-signature-requested' })
        return signer.signTransaction(path, text)
      },
      currency,
      signal,
    )
    signal.throwIfAborted()
    emit({ type: 'device-signature-granted' })
    const operation = {
      id: encodeOperationId(accountId, '', 'OUT'),
      hash: '',
      type: 'OUT' as const,
      value: new BigNumber(0),
      fee: new BigNumber(0),
      extra: {},
      blockHash: null,
      blockHeight: null,
      senders: [freshAddress],
      recipients: [],
      accountId,
      date: new Date(),
    }
    emit({ type: 'signed', signedOperation: { operation, signature } })
  })
