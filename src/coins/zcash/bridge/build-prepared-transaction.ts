import { getBitcoinWalletAccount } from '#coins/bitcoin/account.ts'
import { cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'
import { assembleTransaction } from '#coins/bitcoin/build/assemble-transaction.ts'
import type { BuiltInput, BuiltTransaction } from '#coins/bitcoin/build/built-transaction.ts'
import { CHANGE_BRANCH, getNewAddress } from '#coins/bitcoin/engine/xpub-engine.ts'
import type { Explorer } from '#coins/bitcoin/node/explorer.ts'
import { toInputKey } from '#coins/bitcoin/operation-extra.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { ZcashAccount } from '../account.ts'
import { ZcashPreparedBuildMismatch } from '../errors.ts'
import {
  computeTransparentSelection,
  getCandidateInputs,
  listFreeUtxos,
} from '../fees/transparent-selection.ts'
import { getMarginalFee } from '../fees/zip-317.ts'
import type { ZcashTransaction } from '../transaction.ts'

const FINAL_SEQUENCE = 0xffffffff
/** Requests at the same time. */
const SIDE_BY_SIDE = 8

/** The transaction that the user has reviewed, to the last zatoshi. */
export async function buildPreparedTransparentTransaction(
  account: ZcashAccount,
  transaction: ZcashTransaction,
  explorer: Pick<Explorer, 'getTxHex'>,
): Promise<BuiltTransaction> {
  const { recipient, amount } = transaction
  const { xpub: engine } = getBitcoinWalletAccount(account)
  const coins = requirePreparedInputs(account, transaction)
  const inputs = await mapWithConcurrencyLimit(
    SIDE_BY_SIDE,
    coins,
    async ({
      hash,
      outputIndex,
      value,
      address = '',
      blockHeight = null,
    }): Promise<BuiltInput> => ({
      value,
      address,
      output_hash: hash,
      output_index: outputIndex,
      sequence: FINAL_SEQUENCE,
      block_height: blockHeight,
      txHex: await explorer.getTxHex(hash),
    }),
  )
  const changeAddress = await getNewAddress(engine, CHANGE_BRANCH)
  const { toOutputScript } = cryptoFactory(engine.currencyId)
  const pay = (address: string, value: typeof amount, isChange: boolean) =>
    value.gt(0) ? [{ script: toOutputScript(address), value, address, isChange }] : []
  const change = transaction.changeAmount ?? amount.times(0)
  const outputs = [...pay(recipient, amount, false), ...pay(changeAddress.address, change, true)]
  const built = assembleTransaction(engine, { inputs, outputs, changeAddress })
  if (!transaction.zcashFee?.eq(built.fee)) throw new ZcashPreparedBuildMismatch()
  return built
}

/** A sync may have changed what the account has since the transaction was prepared. */
export function requirePreparedInputs(account: ZcashAccount, transaction: ZcashTransaction) {
  const { zcashFee, changeAmount = 0 } = transaction
  const coins = getCandidateInputs(account, transaction)
  const free = new Set(listFreeUtxos(account).map(toInputKey))
  const selection = computeTransparentSelection(coins, transaction, getMarginalFee(account))
  const isSame =
    !!selection &&
    selection.changeAmount.eq(changeAmount) &&
    zcashFee?.eq(selection.fee) &&
    selection.totalInput.eq(transaction.amount.plus(zcashFee).plus(changeAmount)) &&
    coins.every(coin => free.has(toInputKey(coin)))
  if (!isSame) throw new ZcashPreparedBuildMismatch()
  return coins
}
