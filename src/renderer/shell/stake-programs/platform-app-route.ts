import { getAccountCurrency, hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account, AccountLike } from '#core/model/account.ts'
import type { WalletState } from '#core/wallet-state/wallet-state.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import type { EmbeddedAppManifest, EmbeddedApps } from './embedded-apps.ts'
import type { StakePrograms } from './stake-programs.ts'

/** Apps that have a page of their own in the wallet. */
const earnAppIds = ['earn', 'earn-stg', 'earn-prd-eks']

export type PlatformAppRoute = {
  pathname: string
  state: {
    appId: string
    name: string
    accountId: string
    walletAccountId: string
    customDappUrl: string | undefined
    returnTo: string
    [queryParam: string]: string | undefined
  }
}

export type StakedAccount = {
  account: AccountLike
  parentAccount?: Account | null | undefined
  walletState: WalletState
  returnTo?: string | undefined
}

/** Where an embedded app stakes what the account holds. Nothing when no app can. */
export function buildPlatformAppRoute(
  { account, parentAccount, walletState, returnTo }: StakedAccount,
  redirects: StakePrograms['params']['redirects'],
  apps: EmbeddedApps | undefined,
): PlatformAppRoute | undefined {
  const redirect = redirects[getAccountCurrency(account).id]
  const manifest = redirect?.platform ? apps?.findManifest(redirect.platform) : undefined
  if (!redirect || !apps || !manifest || account.spendableBalance.isZero()) return undefined

  const isToken = hasTokenAccountType(account)
  const appId = redirect.platform
  const walletAccountId = apps.toWalletApiAccount(walletState, account, parentAccount).id
  const mainAccountId = isToken ? account.parentId : account.id
  const accountId = apps.isDappManifest(manifest) ? mainAccountId : walletAccountId
  const assetId = findAssetId(account, manifest)
  return {
    pathname: earnAppIds.includes(appId) ? '/earn' : `/platform/${appId}`,
    state: {
      ...redirect.queryParams,
      appId,
      name: manifest.name,
      accountId,
      walletAccountId,
      customDappUrl: apps.buildAppUrlWithParams(manifest, {
        ...redirect.queryParams,
        ...(assetId && { asset_id: assetId }),
        accountId,
      }),
      returnTo: returnTo ?? getAccountUrl(account.id, isToken ? account.parentId : undefined),
    },
  }
}

/** How apps name a token: by its chain and contract. */
function findAssetId(account: AccountLike, { dapp }: EmbeddedAppManifest): string | undefined {
  if (!hasTokenAccountType(account)) return undefined
  const { parentCurrencyId, contractAddress } = account.token
  const network = dapp?.networks.find(({ currency }) => currency === parentCurrencyId)
  return network && contractAddress ? `${network.chainID}_${contractAddress}` : undefined
}
