import { InvalidAddress } from '#core/errors/coin-errors.ts'
import { log } from '#core/log/log.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { buildTx } from '../build/build-transaction.ts'
import type { BuiltTransaction } from '../build/built-transaction.ts'
import {
  type AddressRecord,
  CHANGE_BRANCH,
  getNewAddress,
  indexAddresses,
  type XpubEngine,
} from '../engine/xpub-engine.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { makePaymentRequest } from './payment-request.ts'
import { getReplacedTransaction, signalsReplacement } from './replacement.ts'

/** Lets another transaction take the place of this one while it waits (BIP 125). */
const REPLACEABLE_SEQUENCE = 0
const FINAL_SEQUENCE = 0xffffffff

/** The transaction that the device is to sign. */
export async function buildAccountTx(
  account: BitcoinAccount,
  transaction: BitcoinTransaction,
): Promise<BuiltTransaction> {
  const currencyId = account.currency.id
  const { xpub: engine } = getBitcoinWalletAccount(account)
  log('btcwallet', 'building transaction', transaction)
  const built = await buildTx(engine, getExplorer(currencyId), {
    ...makePaymentRequest(account, transaction),
    changeAddress: await findChangeAddress(engine, transaction),
    sequence: signalsReplacement(currencyId) ? REPLACEABLE_SEQUENCE : FINAL_SEQUENCE,
    replaced: getReplacedTransaction(account, transaction),
  })
  const { inputs, outputs, fee } = built
  log('btcwallet', 'txInfo', { inputs: inputs.length, outputs: outputs.length, fee })
  return built
}

/** The device must know it as the account's own, or it would show the change as a payment. */
async function findChangeAddress(
  engine: XpubEngine,
  { changeAddress }: BitcoinTransaction,
): Promise<AddressRecord> {
  if (!changeAddress) return getNewAddress(engine, CHANGE_BRANCH)
  const own = indexAddresses(engine).get(changeAddress)
  if (!own) throw new InvalidAddress('The change would not come back to the account')
  return own
}
