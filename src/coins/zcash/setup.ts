import {
  bitcoinSignerContext,
  createBitcoinSigner,
} from '#coins/bitcoin/device-app/signer-context.ts'
import { createScanStep } from '#coins/bitcoin/engine/scan-step.ts'
import { buildGetAddress } from '#coins/bitcoin/signing/get-address.ts'
import { bitcoinMessageSigner } from '#coins/bitcoin/signing/sign-message.ts'
import { createSignRawOperation } from '#coins/bitcoin/signing/sign-raw-operation.ts'
import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { createAddressResolver } from '#device/signers/signer-context.ts'
import type { ZcashAccount } from './account.ts'
import { isValidZcashAddress } from './address/classify-address.ts'
import { estimateMaxSpendable, prepareTransaction } from './bridge/prepare-transaction.ts'
import { signOperation } from './bridge/sign-operation.ts'
import { getTransactionStatus } from './bridge/transaction-status.ts'
import { getAccountShape } from './history/public-sync.ts'
import { sync } from './history/sync.ts'
import { sending } from './transaction/broadcast.ts'
import { createTransaction, updateTransaction, type ZcashTransaction } from './transaction.ts'

// Transparent addresses and messages are those of every app of the Bitcoin family.
const getAddress = getAddressWithErrorMapping(buildGetAddress(bitcoinSignerContext))

const accountBridge: FamilyBridge<ZcashTransaction, ZcashAccount> = {
  sync,
  receive: createAccountReceive(getAddress),
  createTransaction,
  updateTransaction,
  prepareTransaction,
  getTransactionStatus,
  estimateMaxSpendable,
  signOperation,
  signRawOperation: createSignRawOperation(bitcoinSignerContext) as never,
  ...sending,
  validateAddress: async (address, { currencyId }) => isValidZcashAddress(address, currencyId),
}

export const zcashSetup: CoinSetup = {
  resolver: createAddressResolver(createBitcoinSigner, buildGetAddress),
  messageSigner: bitcoinMessageSigner,
  accountBridge,
  currencyBridge: {
    scanAccounts: createScanAccounts({
      getAccountShape,
      getAddressFn: getAddress,
      buildIterateResult: createScanStep(bitcoinSignerContext),
    }),
  },
}
