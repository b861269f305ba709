import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import { updateTransactionIfChanged } from '#core/bridge-builders/transaction-record.ts'
import type { AccountBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { isHttpError } from '#core/network/network-errors.ts'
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
import { kaspaSigner } from './signer.ts'
import { findSubmittedTransaction, submitSignedTransaction } from './transaction/broadcast.ts'
import { createTransaction, type KaspaTransaction } from './transaction.ts'

const getAddress = getAddressWithErrorMapping(kaspaSigner.getAddress)

const accountBridge: FamilyBridge<KaspaTransaction, KaspaAccount> = {
  sync: createAccountSync({ getAccountShape }),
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
  validateAddress: async address => isKaspaAddress(address),
}

async function broadcast({
  signedOperation: { operation, signature },
}: Parameters<AccountBridge['broadcast']>[0]) {
  try {
    return patchOperationWithHash(operation, await submitSignedTransaction(signature))
  } catch (error) {
    // Perhaps only the answer was lost: who then pays anew would pay twice.
    const id = isHttpError(error) && (await findSubmittedTransaction(signature).catch(() => ''))
    if (id) return patchOperationWithHash(operation, id)
    throw error
  }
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
