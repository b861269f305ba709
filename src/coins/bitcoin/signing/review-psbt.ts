import { BigNumber } from '#core/amounts/big-number.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { ReviewRawTransaction } from '#core/model/coin-module-descriptor.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { isInputFinal } from '../device-app/psbt-signing/finalize-psbt.ts'
import { getLastPlaces, getXpubAddresses } from '../engine/xpub-engine.ts'
import { OthersMayAddCoins, OthersMayChangeOutputs } from '../errors.ts'
import { sumOf } from '../node/transaction-totals.ts'
import { decodePsbtText } from '../psbt/decode-psbt-text.ts'
import { PsbtVersion2 } from '../psbt/psbt-version2.ts'
import { readOpenParts } from '../psbt/signature-scope.ts'
import { readPsbtTransaction } from './psbt-transaction.ts'

/** Change is what comes back to where the account looks for it; all else leaves. */
export const reviewPsbt: ReviewRawTransaction = ({ account, transaction }) => {
  const { xpub } = getBitcoinWalletAccount(account as BitcoinAccount)
  const lastPlaces = getLastPlaces(xpub)
  const addresses = getXpubAddresses(xpub)
  const all = new Set(addresses.map(({ address }) => address))
  const near = new Set(
    addresses
      .filter(({ account: branch, index }) => index <= (lastPlaces[branch] ?? -1))
      .map(({ address }) => address),
  )
  const psbt = PsbtVersion2.read(decodePsbtText(transaction))
  const { inputs, outputs, fees } = readPsbtTransaction(psbt, cryptoFactory(xpub.currencyId))
  const own = inputs.map(({ address = '' }) => all.has(address))
  const isChange = ({ address = '' }) => near.has(address)
  const spent = sumOf(inputs.filter((_, index) => own[index])) - sumOf(outputs.filter(isChange))

  const open = own.flatMap((_, index) =>
    isInputFinal(psbt, index) ? [] : readOpenParts(psbt, index),
  )
  return {
    payments: outputs
      .filter(output => !isChange(output))
      .map(({ address, value = '0' }) => ({
        ...(address && { recipient: address }),
        amount: new BigNumber(value),
      })),
    ...(fees !== undefined && { fee: new BigNumber(fees) }),
    spent: toBigNumber(spent),
    warnings: [
      ...(open.includes('other outputs') ? [new OthersMayChangeOutputs()] : []),
      ...(open.includes('inputs') ? [new OthersMayAddCoins()] : []),
    ],
  }
}
