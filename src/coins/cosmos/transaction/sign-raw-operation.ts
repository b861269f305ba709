import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { cosmosSigner } from '../signer.ts'
import { type SignDocument, writeSignDocument } from './encode-transaction.ts'

const document = z.looseObject({
  chain_id: z.string(),
  account_number: z.string(),
  sequence: z.string(),
  memo: z.string(),
  fee: z.looseObject({
    amount: z.array(z.looseObject({ denom: z.string(), amount: z.string() })),
    gas: z.string(),
  }),
  msgs: z
    .array(z.looseObject({ type: z.string(), value: z.record(z.string(), z.unknown()) }))
    .nonempty(),
})

/** What an embedded app wants to have signed. */
export function readSignDocument(text: string): SignDocument {
  const { data, error } = document.safeParse(parse(text))
  if (data) return data
  const { path = [], message } = error.issues[0] ?? {}
  throw new TypeError(`signRawOperation: signDoc.${path.join('.')}: ${message}`)
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch (error) {
    throw new Error(`signRawOperation: transaction is not valid JSON (${error})`)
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
