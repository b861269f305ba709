import { assignFromAccountRaw, assignToAccountRaw } from '#core/accounts/staking-resources.ts'
import {
  createAccountReceive,
  getAddressWithErrorMapping,
} from '#core/bridge-builders/account-receive.ts'
import { createAccountSync } from '#core/bridge-builders/account-sync.ts'
import { explainLateRefusal } from '#core/bridge-builders/late-refusal.ts'
import { createScanAccounts } from '#core/bridge-builders/scan-accounts.ts'
import {
  loadCoinModulePart,
  loadCoinTransactionModule,
} from '#core/coin-modules/coin-module-registry.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountBridge, CurrencyBridge, FamilyBridge } from '#core/model/account-bridge.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'
import type { GenericSigner, SignerModule } from '#core/model/coin-module-descriptor.ts'
import type { AddressFunction } from '#core/model/device-access.ts'
import { patchOperationWithHash } from '#core/operations/operation-id.ts'
import { type ChainModules, loadChainModules } from './chain-module.ts'
import { signGenericOperation, signGenericRawOperation } from './generic-signing.ts'
import { createGenericAccountShape } from './generic-sync.ts'
import {
  createGenericTransaction,
  estimateGenericMaxSpendable,
  getGenericTransactionStatus,
  prepareGenericTransaction,
  updateGenericTransaction,
} from './generic-transaction.ts'
import { findHash, hasTrace, isDisplaced } from './payment-traces.ts'

export type GenericBridges = {
  accountBridge: FamilyBridge<GenericTransaction>
  currencyBridge: CurrencyBridge
}

/** Both bridges of a family that brings only a coin API, a signer and perhaps some hooks. */
export async function genericCoinBridge(family: string): Promise<GenericBridges> {
  const [modules, extensions, rawHooks] = await Promise.all([
    loadChainModules(family),
    loadCoinModulePart(family, 'loadBridgeExtensions'),
    loadCoinModulePart(family, 'loadAccountRawAssign'),
  ])
  const getAddress = getAddressWithErrorMapping(async (deviceId, request) =>
    (await loadSigner(family)).getAddress(deviceId, request),
  )
  const getEstimationRecipient = (account: Account) =>
    extensions?.getEstimationRecipient?.(account) ?? account.freshAddress

  return {
    currencyBridge: { scanAccounts: createGenericScan(modules, getAddress) },
    accountBridge: {
      assignToAccountRaw,
      assignFromAccountRaw,
      ...rawHooks,
      ...createAccountAccess(modules, getAddress),
      ...createSending(family, modules),
      getEstimationRecipient,
      estimateMaxSpendable: input =>
        estimateGenericMaxSpendable(modules, input, getEstimationRecipient),
    },
  }
}

async function loadSigner(family: string): Promise<SignerModule<GenericSigner>> {
  const signer = await loadCoinModulePart(family, 'loadSigner')
  if (!signer) throw new Error(`No signer for family "${family}"`)
  return signer
}

function createGenericScan(
  modules: ChainModules,
  getAddressFn: AddressFunction,
): CurrencyBridge['scanAccounts'] {
  const getAccountShape = createGenericAccountShape(modules)
  return options => {
    const listAddresses = modules(options.currency).hooks.addressLookup?.getAddresses
    return createScanAccounts({ getAccountShape, getAddressFn, listAddresses })(options)
  }
}

type Bridge = AccountBridge<GenericTransaction>

function createAccountAccess(
  modules: ChainModules,
  getAddress: AddressFunction,
): Pick<Bridge, 'sync' | 'receive' | 'validateAddress'> {
  const getAccountShape = createGenericAccountShape(modules)
  return {
    sync: createAccountSync({ getAccountShape, shouldMergeOps: false }),
    receive(account, options) {
      const { addressLookup } = modules(account.currency).hooks
      return createAccountReceive(getAddress, addressLookup)(account, options)
    },
    async validateAddress(address, options) {
      const { api, context } = modules(getCryptoCurrencyById(options.currencyId))
      return api.validateAddress(context, address, options)
    },
  }
}

type Sending = Pick<
  GenericBridges['accountBridge'],
  | 'createTransaction'
  | 'updateTransaction'
  | 'prepareTransaction'
  | 'getTransactionStatus'
  | 'signOperation'
  | 'signRawOperation'
  | 'broadcast'
  | 'nameSent'
  | 'findSent'
  | 'hasTrace'
  | 'isDisplaced'
  | 'getLatestBlockTime'
>

function createSending(family: string, modules: ChainModules): Sending {
  const loadTools = async (account: Account) => {
    const [signer, { toTransactionRaw }] = await Promise.all([
      loadSigner(family),
      loadCoinTransactionModule(family),
    ])
    return { module: modules(account.currency), signer, toTransactionRaw }
  }
  return {
    createTransaction: account => createGenericTransaction(modules(account.currency), account),
    updateTransaction: updateGenericTransaction,
    prepareTransaction: (account, transaction) =>
      prepareGenericTransaction(modules(account.currency), account, transaction),
    getTransactionStatus: (account, transaction) =>
      getGenericTransactionStatus(modules(account.currency), account, transaction),
    signOperation: request => signGenericOperation(() => loadTools(request.account), request),
    signRawOperation(request) {
      const { signRawOperation } = modules(request.account.currency).hooks
      return (
        signRawOperation?.(request) ??
        signGenericRawOperation(() => loadTools(request.account), request)
      )
    },
    async broadcast({ account, signedOperation, broadcastConfig }) {
      const { api, context } = modules(account.currency)
      const { operation, signature } = signedOperation
      const explain = explainLateRefusal(operation, {
        getHeight: async () => (await api.lastBlock(context)).height,
        getNextSequence: async () => api.getNextSequence?.(context, account.freshAddress),
      })
      const send = async () => api.broadcast(context, signature, { broadcastConfig })
      return patchOperationWithHash(operation, await send().catch(explain))
    },
    async nameSent({ account, signedOperation: { operation, signature } }) {
      const { api, context } = modules(account.currency)
      return patchOperationWithHash(operation, await api.hashOf(context, signature))
    },
    async findSent({ account, signedOperation: { operation, signature } }) {
      const hash = await findHash(modules(account.currency), signature)
      return hash ? patchOperationWithHash(operation, hash) : undefined
    },
    hasTrace: (account, operation) => hasTrace(modules(account.currency), account, operation),
    isDisplaced: (account, operation) => isDisplaced(modules(account.currency), account, operation),
    async getLatestBlockTime({ currency }) {
      const { api, context } = modules(currency)
      return (await api.lastBlock(context)).time.getTime()
    },
  }
}
