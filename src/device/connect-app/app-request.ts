import { decodeAccountId } from '#core/accounts/account-id.ts'
import { getDefaultAccountName } from '#core/accounts/account-name.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import { getDerivationModes } from '#core/derivation/derivation-modes.ts'
import { getAccountPath } from '#core/derivation/derivation-schemes.ts'
import type { Account } from '#core/model/account.ts'

/** What a screen wants open on the device: an app by its name, or the app of an account or a currency. */
export type AppRequest = {
  appName?: string
  currency?: CryptoCurrency | null
  account?: Account | null
  tokenCurrency?: TokenCurrency | null
  /** Apps that must be installed beside it. */
  dependencies?: (AppRequest | CryptoCurrency)[]
  requireLatestFirmware?: boolean
  /** Goes on without the dependencies that the manager service does not have. */
  allowPartialDependencies?: boolean
  skipAppInstallIfNotFound?: boolean
}

/** An address to derive once the app is open. */
export type Derivation = { currencyId: string; derivationMode: string; path: string }

export type AppCommandParams = {
  appName: string
  dependencies: string[]
  requireLatestFirmware: boolean
  allowPartialDependencies: boolean
  skipAppInstallIfNotFound: boolean
  requiresDerivation?: Derivation
}

export async function inferCommandParams(request: AppRequest): Promise<AppCommandParams> {
  return resolveAppRequest(request)
}

export function resolveAppRequest(request: AppRequest): AppCommandParams {
  const { account } = request
  const currency = request.currency ?? account?.currency
  return {
    appName: resolveAppName(request),
    dependencies: [...new Set((request.dependencies ?? []).flatMap(listAppNames))],
    requireLatestFirmware: request.requireLatestFirmware ?? false,
    allowPartialDependencies: request.allowPartialDependencies ?? false,
    skipAppInstallIfNotFound: request.skipAppInstallIfNotFound ?? false,
    ...(currency && { requiresDerivation: chooseDerivation(currency, account) }),
  }
}

function resolveAppName({ appName, currency, account }: AppRequest): string {
  const name = appName ?? (currency ?? account?.currency)?.managerAppName
  if (!name) throw new Error('appName or currency or account is missing')
  return name
}

/** What a dependency needs comes before it. */
function listAppNames(request: AppRequest | CryptoCurrency): string[] {
  if ('managerAppName' in request) return [request.managerAppName]
  return [...(request.dependencies ?? []).flatMap(listAppNames), resolveAppName(request)]
}

function chooseDerivation(currency: CryptoCurrency, account?: Account | null): Derivation {
  if (account) {
    const { derivationMode, freshAddressPath: path } = account
    return { currencyId: currency.id, derivationMode, path }
  }
  const derivationMode = getDerivationModes(currency).at(-1) ?? ''
  const path = getAccountPath(currency, derivationMode, 0)
  return { currencyId: currency.id, derivationMode, path }
}

export function getRequestCurrencyName(request: AppRequest): string | undefined {
  return (request.tokenCurrency ?? request.account?.currency ?? request.currency)?.name
}

export type AddressVerificationTarget = {
  accountName: string
  acceptableDerivedAddresses: string[]
}

export type AddressMatch =
  { status: 'match' } | { status: 'mismatch'; accountName: string } | { status: 'skipped' }

/** Where keys have no addresses, the device gives a key: the account's id holds it. */
export function getAddressVerificationTarget(account: Account): AddressVerificationTarget {
  const { id, freshAddress, seedIdentifier } = account
  const { xpubOrAddress } = decodeAccountId(id)
  return {
    accountName: getDefaultAccountName(account),
    acceptableDerivedAddresses: [freshAddress, seedIdentifier, xpubOrAddress].filter(Boolean),
  }
}

export function matchDerivedAddress(
  target: AddressVerificationTarget | undefined,
  address: string | undefined,
): AddressMatch {
  if (!target || !address) return { status: 'skipped' }
  return target.acceptableDerivedAddresses.includes(address)
    ? { status: 'match' }
    : { status: 'mismatch', accountName: target.accountName }
}
