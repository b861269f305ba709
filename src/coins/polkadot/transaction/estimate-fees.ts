import { concatBytes } from '@noble/hashes/utils.js'
import { u32 } from '@polkadot-api/substrate-bindings'
import type { CoinApiContext, Fees } from '#core/model/coin-api.ts'
import { isAddressOf, writeAddress } from '../address.ts'
import type { PolkadotIntent } from '../intent.ts'
import { callRuntime } from '../node/runtime.ts'
import { craftSample } from './craft-transaction.ts'

const nobody = new Uint8Array(32)

/** The fee does not depend on who is meant, so it is known before the user has named anybody. */
export async function estimateFees(context: CoinApiContext, intent: PolkadotIntent): Promise<Fees> {
  const { currencyId } = context
  const someone = writeAddress(currencyId, nobody)
  const { recipient, data } = intent
  const { extrinsic, runtime } = await craftSample(context, {
    ...intent,
    recipient: isAddressOf(currencyId, recipient) ? recipient : someone,
    data: {
      ...data,
      validators: data.validators.length > 0 ? data.validators : [someone],
      era: data.era ?? '0',
    },
  })
  const parameters = concatBytes(extrinsic, u32.enc(extrinsic.length))
  const answer = await callRuntime(context, 'TransactionPaymentApi_query_info', parameters)
  const codec = runtime.builder.buildRuntimeCall('TransactionPaymentApi', 'query_info').value
  const { partial_fee }: { partial_fee: bigint } = codec.dec(answer)
  return { value: partial_fee }
}
