import { base64 } from '@scure/base'
import { streamJob } from '#core/bridge-builders/stream-job.ts'
import { derivationModeSupport } from '#core/derivation/derivation-modes.ts'
import { log } from '#core/log/log.ts'
import type { AccountBridge } from '#core/model/account-bridge.ts'
import type { Operation } from '#core/model/operation.ts'
import type { SignOperationEvent } from '#core/model/sign-events.ts'
import { type BitcoinAccount, getBitcoinWalletAccount } from '../account.ts'
import { cryptoFactory } from '../address/currency-codec.ts'
import { getWalletAccountPath } from '../engine/wallet-account.ts'
import { getLastPlaces } from '../engine/xpub-engine.ts'
import { decodePsbtText } from '../psbt/decode-psbt-text.ts'
import { PsbtVersion2 } from '../psbt/psbt-version2.ts'
import type { BitcoinTransaction } from '../transaction.ts'
import { collectKnownAddressDerivations } from './known-addresses.ts'
import { describePendingOperation } from './pending-operation.ts'
import { readPsbtTransaction } from './psbt-transaction.ts'
import { type BitcoinSignerContext, signOnDevice } from './sign-on-device.ts'

/** Signs a PSBT of an embedded app, and also finishes the transaction when it is to be broadcast. */
export function createSignRawOperation(
  signerContext: BitcoinSignerContext,
): AccountBridge<BitcoinTransaction, BitcoinAccount>['signRawOperation'] {
  return ({ account, transaction, deviceId, broadcast: finalizePsbt = false }) =>
    streamJob<SignOperationEvent>(async (emit, signal) => {
      const { currency, derivationMode } = account
      log('hw', `signRawTransaction ${currency.id} for account ${account.id}`)
      const walletAccount = getBitcoinWalletAccount(account)
      const unsigned = decodePsbtText(transaction)
      const options = {
        finalizePsbt,
        accountPath: getWalletAccountPath(walletAccount.params),
        addressFormat: derivationModeSupport(derivationMode, currency).addressFormat,
        knownAddressDerivations: collectKnownAddressDerivations(walletAccount),
        lastPlaces: getLastPlaces(walletAccount.xpub),
      }
      const signing = { account, deviceId, emit, signal }
      const { psbt, tx } = await signOnDevice(signerContext, signing, (app, callbacks) =>
        app.signPsbtBuffer(unsigned, { ...options, ...callbacks }),
      )
      const psbtSigned = base64.encode(psbt)
      const signedOperation = {
        operation: describePsbtOperation(account, psbt),
        signature: tx ?? psbtSigned,
        rawData: { psbtSigned },
      }
      emit({ type: 'signed', signedOperation })
    })
}

function describePsbtOperation(account: BitcoinAccount, psbt: Uint8Array): Operation {
  const { id, currency } = account
  const codec = cryptoFactory(currency.id)
  const { fees, ...transaction } = readPsbtTransaction(PsbtVersion2.read(psbt), codec)
  if (fees === undefined) {
    const failure = `Failed to extract fee from PSBT for account ${id} (${currency.id})`
    log('hw', `${failure}; falling back to fee=0`)
  }
  const operation = describePendingOperation(account, { ...transaction, fees: fees ?? '0' })
  return { ...operation, extra: { ...operation.extra, psbt: true } }
}
