import { BigNumber } from '#core/amounts/big-number.ts'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily, isCurrencySupported } from '#core/coin-modules/supported-currencies.ts'
import {
  findCryptoCurrencyById,
  getCryptoCurrencyById,
} from '#core/currencies/crypto-currencies.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account, TokenAccount } from '#core/model/account.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw, TokenAccountRaw } from '#core/model/account-raw.ts'
import type { Operation } from '#core/model/operation.ts'
import { indexByHash } from '#core/operations/merge-operations.ts'
import { assignFromAccountRaw, assignToAccountRaw } from './staking-resources.ts'
import { fromHoldingRaw, toHoldingRaw } from './stored-form/holding-raw.ts'
import {
  findToken,
  fromTokenAccountRaw,
  toTokenAccountRaw,
} from './stored-form/token-account-raw.ts'

const copiedFields = ['xpub', 'syncHash', 'readiness', 'sequence'] as const

export async function fromAccountRaw(raw: AccountRaw, family?: AccountRawHooks): Promise<Account> {
  const currency = getCryptoCurrencyById(raw.currencyId)
  const hooks = family ?? (await loadHooks(currency))
  const account: Account = {
    type: 'Account',
    ...fromHoldingRaw(raw, hooks),
    seedIdentifier: raw.seedIdentifier,
    derivationMode: raw.derivationMode,
    index: raw.index,
    freshAddress: raw.freshAddress,
    freshAddressPath: raw.freshAddressPath,
    used: raw.used ?? (raw.operations.length > 0 || raw.balance !== '0'),
    currency,
    blockHeight: raw.blockHeight,
    lastSyncDate: new Date(raw.lastSyncDate ?? 0),
    ...pickPresent(raw, copiedFields),
  }
  if (raw.feesCurrencyId) {
    account.feesCurrency =
      findCryptoCurrencyById(raw.feesCurrencyId) ?? (await findToken(raw.feesCurrencyId))
  }
  if (raw.nfts) account.nfts = raw.nfts.map(nft => ({ ...nft, amount: new BigNumber(nft.amount) }))
  if (raw.subAccounts) await addSubAccounts(account, raw.subAccounts, hooks)
  hooks.assignFromAccountRaw?.(raw, account)
  return account
}

export async function toAccountRaw(
  account: Account,
  family?: AccountRawHooks,
): Promise<AccountRaw> {
  const hooks = family ?? (await loadHooks(account.currency))
  const raw: AccountRaw = {
    ...toHoldingRaw(account, hooks),
    seedIdentifier: account.seedIdentifier,
    derivationMode: account.derivationMode,
    index: account.index,
    freshAddress: account.freshAddress,
    freshAddressPath: account.freshAddressPath,
    used: account.used,
    currencyId: account.currency.id,
    blockHeight: account.blockHeight,
    lastSyncDate: account.lastSyncDate.toISOString(),
    ...pickPresent(account, copiedFields),
  }
  if (account.feesCurrency) raw.feesCurrencyId = account.feesCurrency.id
  if (account.nfts) raw.nfts = account.nfts.map(nft => ({ ...nft, amount: nft.amount.toFixed() }))
  if (account.subAccounts) raw.subAccounts = toSubAccountsRaw(account, hooks)
  hooks.assignToAccountRaw?.(account, raw)
  return raw
}

const genericHooks: AccountRawHooks = { assignToAccountRaw, assignFromAccountRaw }

async function loadHooks(currency: CryptoCurrency): Promise<AccountRawHooks> {
  if (!isCurrencySupported(currency)) return genericHooks
  const own = await loadCoinModulePart(getCurrencyFamily(currency), 'loadAccountRawAssign')
  return { ...genericHooks, ...own }
}

async function addSubAccounts(
  account: Account,
  raws: TokenAccountRaw[],
  hooks: AccountRawHooks,
): Promise<void> {
  const subAccounts = await Promise.all(raws.map(raw => fromTokenAccountRaw(raw, hooks)))
  const known = subAccounts.filter(subAccount => subAccount !== undefined)
  account.subAccounts = known
  addSubOperations(account, known)
  if (known.length === raws.length) return
  account.unknownTokenAccounts = raws.filter((_, index) => !subAccounts[index])
  // Without operations, the next sync reads the whole history and finds the tokens again.
  account.operations = []
}

function toSubAccountsRaw(account: Account, hooks: AccountRawHooks): TokenAccountRaw[] {
  const { subAccounts = [], unknownTokenAccounts = [] } = account
  const knownIds = new Set(subAccounts.map(({ id }) => id))
  return [
    ...subAccounts.map(subAccount => toTokenAccountRaw(subAccount, hooks)),
    ...unknownTokenAccounts.filter(({ id }) => !knownIds.has(id)),
  ]
}

function addSubOperations(account: Account, subAccounts: TokenAccount[]): void {
  const attach = (operations: Operation[], subOperations: Operation[]) => {
    const byHash = indexByHash(subOperations)
    for (const operation of operations) {
      const own = operation.hash ? byHash.get(operation.hash) : undefined
      if (own) operation.subOperations = own
    }
  }
  attach(
    account.operations,
    subAccounts.flatMap(({ operations }) => operations),
  )
  attach(
    account.pendingOperations,
    subAccounts.flatMap(({ pendingOperations }) => pendingOperations),
  )
}

function pickPresent<Source extends object, Key extends keyof Source>(
  source: Source,
  keys: readonly Key[],
): Partial<Pick<Source, Key>> {
  const present = keys.filter(key => source[key] !== undefined)
  return Object.fromEntries(present.map(key => [key, source[key]])) as Partial<Pick<Source, Key>>
}
