import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import type { CardanoAccount } from './account.ts'
import { isAddressOfNetwork } from './address/address-text.ts'
import { getAccountShape } from './bridge/account-shape.ts'
import { estimateMaxSpendable, prepareTransaction } from './bridge/prepare-transaction.ts'
import { broadcast, findSent, getLatestBlockTime } from './bridge/send-signed.ts'
import { signOperation } from './bridge/sign-operation.ts'
import { getTransactionStatus } from './bridge/transaction-status.ts'
import { getNetworkParameters } from './network-parameters.ts'
import { cardanoSigner } from './signer.ts'
import { type CardanoTransaction, createTransaction } from './transaction.ts'

const getAddress = getAddressWithErrorMapping(cardanoSigner.getAddress)

const accountBridge: FamilyBridge<CardanoTransaction, CardanoAccount> = {
  sync: createAccountSync({ getAccountShape, shouldMergeOps: false }),
  receive: createAccountReceive(getAddress),
  createTransaction,
  updateTransaction: updateTransactionIfChanged,
  prepareTransaction,
  getTransactionStatus,
  estimateMaxSpendable,
  signOperation,
  signRawOperation() {
    throw new Error('signRawOperation is not supported')
  },
  broadcast,
  // The hash follows from the signed bytes.
  nameSent: async ({ signedOperation: { operation } }) => operation,
  findSent,
  getLatestBlockTime,
  validateAddress: async (address, { currencyId }) =>
    isAddressOfNetwork(address, getNetworkParameters(currencyId).networkId),
}

export const cardanoSetup: CoinSetup = {
  resolver: cardanoSigner.resolver,
  accountBridge,
  currencyBridge: {
    scanAccounts: createScanAccounts({ getAccountShape, getAddressFn: getAddress }),
  },
}
