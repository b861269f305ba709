import type { Operation } from '#core/model/operation.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import type { BuiltTransaction } from '../build/built-transaction.ts'
import { toOperation } from '../engine/account-operations.ts'
import { indexAddresses } from '../engine/xpub-engine.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'

/** A transaction that the explorer does not know yet, in the explorer's words. */
export type SignedTransaction = Pick<ExplorerTransaction, 'fees' | 'inputs' | 'outputs'>

/** How the account shows a transaction until a sync finds it, which then shows the same. */
export function describePendingOperation(
  account: BitcoinAccount,
  transaction: SignedTransaction,
): Operation {
  const addresses = indexAddresses(getBitcoinWalletAccount(account).xpub)
  const known = { ...transaction, id: '', received_at: new Date().toISOString() }
  const operation = toOperation(known, account.id, addresses)
  const inputRefs = transaction.inputs.flatMap(
    ({ output_hash: hash, output_index: outputIndex, address = '' }) =>
      addresses.has(address) ? [{ hash, outputIndex, address }] : [],
  )
  const extra: BitcoinOperationExtra = { ...operation.extra, inputRefs }
  return { ...operation, extra }
}

export function toSignedTransaction({ inputs, outputs, fee }: BuiltTransaction): SignedTransaction {
  return {
    fees: fee.toFixed(),
    inputs: inputs.map(({ value, ...input }) => ({ ...input, value: value.toFixed() })),
    outputs: outputs.map(({ address, value }, output_index) => ({
      output_index,
      value: value.toFixed(),
      ...(address !== null && { address }),
    })),
  }
}
