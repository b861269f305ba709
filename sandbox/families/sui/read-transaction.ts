import { bcs } from '@mysten/sui/bcs'
import { TransactionDataBuilder } from '@mysten/sui/transactions'
import { fromBase64 } from '@mysten/sui/utils'

/** The library reads it back, so the wallet's own words for it do not count. */
export function readTransaction(bytes: Uint8Array) {
  const data = TransactionDataBuilder.fromBytes(bytes).snapshot()
  const pure = data.inputs.flatMap(({ Pure }) => (Pure ? [fromBase64(Pure.bytes)] : []))
  return {
    ...data,
    calls: data.commands.flatMap(({ MoveCall }) => (MoveCall ? [MoveCall.function] : [])),
    amounts: pure.filter(({ length }) => length === 8).map(one => bcs.u64().parse(one)),
    addresses: pure.filter(({ length }) => length === 32).map(one => bcs.Address.parse(one)),
  }
}

export type SuiTransactionData = ReturnType<typeof readTransaction>
