import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { CurrencyBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { createAddressResolver } from '#device/signers/signer-context.ts'
import type { BitcoinAccount } from './account.ts'
import { validateAddress } from './address/validate-address.ts'
import { estimateMaxSpendable } from './bridge/estimate-max-spendable.ts'
import { prepareTransaction } from './bridge/prepare-transaction.ts'
import { getTransactionStatus } from './bridge/transaction-status.ts'
import { bitcoinSignerContext, createBitcoinSigner } from './device-app/signer-context.ts'
import { getAccountShape } from './engine/account-shape.ts'
import { createScanStep } from './engine/scan-step.ts'
import { buildGetAddress } from './signing/get-address.ts'
import { bitcoinMessageSigner } from './signing/sign-message.ts'
import { createSignOperation } from './signing/sign-operation.ts'
import { createSignRawOperation } from './signing/sign-raw-operation.ts'
import { sending } from './transaction/broadcast.ts'
import {
  type BitcoinTransaction,
  type BitcoinTransactionStatus,
  createTransaction,
} from './transaction.ts'

const getAddress = getAddressWithErrorMapping(buildGetAddress(bitcoinSignerContext))

const currencyBridge: CurrencyBridge = {
  scanAccounts: createScanAccounts({
    getAccountShape,
    getAddressFn: getAddress,
    buildIterateResult: createScanStep(bitcoinSignerContext),
  }),
}

const accountBridge: FamilyBridge<BitcoinTransaction, BitcoinAccount, BitcoinTransactionStatus> = {
  sync: createAccountSync({ getAccountShape, shouldMergeOps: false }),
  receive: createAccountReceive(getAddress),
  createTransaction,
  updateTransaction: updateTransactionIfChanged,
  prepareTransaction,
  getTransactionStatus,
  estimateMaxSpendable,
  signOperation: createSignOperation(bitcoinSignerContext),
  signRawOperation: createSignRawOperation(bitcoinSignerContext),
  ...sending,
  validateAddress,
  withoutNetworkFees: transaction =>
    transaction.replaceTxId ? transaction : { ...transaction, networkInfo: null },
}

export const bitcoinSetup: CoinSetup = {
  resolver: createAddressResolver(createBitcoinSigner, buildGetAddress),
  messageSigner: bitcoinMessageSigner,
  accountBridge,
  currencyBridge,
}
