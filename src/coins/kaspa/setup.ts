import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { isKnownTo } from '#core/network/network-errors.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import type { KaspaAccount } from './account.ts'
import { isKaspaAddress } from './address.ts'
import { createScanStep, getAccountShape } from './bridge/account-shape.ts'
import { signOperation } from './bridge/sign-operation.ts'
import {
  estimateMaxSpendable,
  getTransactionStatus,
  prepareTransaction,
} from './bridge/transaction-status.ts'
import { fetchNetworkInfo, fetchTransaction } from './node/indexer.ts'
import { kaspaSigner } from './signer.ts'
import {
  findSubmittedTransaction,
  hashSignedTransaction,
  submitSignedTransaction,
} from './transaction/broadcast.ts'
import { createTransaction, type KaspaTransaction } from './transaction.ts'

const getAddress = getAddressWithErrorMapping(kaspaSigner.getAddress)

const accountBridge: FamilyBridge<KaspaTransaction, KaspaAccount> = {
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
  broadcast: async ({ signedOperation: { operation, signature } }) =>
    patchOperationWithHash(operation, await submitSignedTransaction(signature)),
  nameSent: async ({ signedOperation: { operation, signature } }) =>
    patchOperationWithHash(operation, hashSignedTransaction(signature)),
  async findSent({ signedOperation: { operation, signature } }) {
    const id = await findSubmittedTransaction(signature)
    return id ? patchOperationWithHash(operation, id) : undefined
  },
  hasTrace: async (_account, { hash }) => isKnownTo(fetchTransaction(hash), hash),
  getLatestBlockTime: async () => Number((await fetchNetworkInfo()).pastMedianTime),
  validateAddress: async address => isKaspaAddress(address),
}

export const kaspaSetup: CoinSetup = {
  resolver: kaspaSigner.resolver,
  accountBridge,
  currencyBridge: {
    scanAccounts: createScanAccounts({
      getAccountShape,
      getAddressFn: getAddress,
      buildIterateResult: createScanStep(getAddress),
    }),
  },
}
