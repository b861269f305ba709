import { equalBytes } from '@noble/curves/utils.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { derivationModeSupport } from '#core/derivation/derivation-modes.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import type { BuiltOutput, BuiltTransaction } from '../build/built-transaction.ts'
import { toSatoshis } from '../build/satoshis.ts'
import { ByteWriter } from '../bytes/byte-writer.ts'
import { splitTransaction } from '../bytes/split-transaction.ts'
import type { TransactionRecordOutput } from '../bytes/transaction-record.ts'
import { bitcoinCurrencySettings, type CurrencySettings } from '../currency-settings.ts'
import type { PaymentArguments, SourceInput } from '../device-app/payment-arguments.ts'
import { getWalletAccountPath } from '../engine/wallet-account.ts'
import { InfrastructureError } from '../errors.ts'

/** A built transaction in the form in which the device takes it. */
export function makePaymentArguments(
  account: BitcoinAccount,
  { inputs, outputs, associatedDerivations, changeAddress }: BuiltTransaction,
): PaymentArguments {
  const { currency, derivationMode } = account
  const { params, xpub: engine } = getBitcoinWalletAccount(account)
  const settings = bitcoinCurrencySettings(currency.id)
  const { isSegwit, addressFormat } = derivationModeSupport(derivationMode, currency)
  const additionals = [
    currency.id,
    ...(addressFormat.startsWith('bech32') ? [addressFormat] : []),
    ...(settings.additionals ?? []),
  ]
  const toPath = (branch: number, index: number) =>
    `${getWalletAccountPath(params)}/${branch}/${index}`
  return {
    inputs: inputs.map(({ txHex, value, output_index, sequence, block_height }): SourceInput => {
      const source = splitTransaction(txHex, true, settings.hasExtraData, additionals)
      requireAmount(source.outputs?.[output_index], value)
      return [source, output_index, undefined, sequence, block_height ?? undefined]
    }),
    associatedKeysets: associatedDerivations.map(([branch, index]) => toPath(branch, index)),
    outputScriptHex: bytesToHex(serializeOutputs(outputs, currency.id)),
    changePath: outputs.at(-1)?.isChange
      ? toPath(changeAddress.account, changeAddress.index)
      : undefined,
    blockHeight: engine.currentBlockHeight,
    lockTime: chooseLockTime(settings),
    sigHashType: settings.sigHash,
    segwit: isSegwit,
    expiryHeight: settings.hasExpiryHeight ? NEVER : undefined,
    additionals,
  }
}

/** What the account's history leaves out of a coin would go to the fee. */
function requireAmount(output: TransactionRecordOutput | undefined, value: BigNumber): void {
  const amount = new ByteWriter().writeUInt64(toSatoshis(value)).buffer()
  if (!output || !equalBytes(output.amount, amount))
    throw new InfrastructureError('The explorer gives a coin another value than its transaction')
}

const NEVER = new Uint8Array(4)

/** In seconds since the epoch. */
function chooseLockTime({ lockTimeDelay }: CurrencySettings): number | undefined {
  return lockTimeDelay === undefined ? undefined : Math.floor(Date.now() / 1000) - lockTimeDelay
}

function serializeOutputs(outputs: BuiltOutput[], currencyId: string): Uint8Array {
  const scriptVersion = new Uint8Array(currencyId === 'decred' ? 2 : 0)
  const writer = new ByteWriter().writeVarInt(outputs.length)
  for (const { value, script } of outputs)
    writer.writeUInt64(toSatoshis(value)).writeSlice(scriptVersion).writeVarSlice(script)
  return writer.buffer()
}
