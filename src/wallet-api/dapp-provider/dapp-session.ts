import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import type { Account } from '#core/model/account.ts'
import { resolveWalletApiAccountId } from '#exchange/known-accounts.ts'
import { accountsOfApp } from '../handlers/app-accounts.ts'
import type { KovaAppManifest } from '../types/kova-app-manifest.ts'

type DappNetwork = NonNullable<KovaAppManifest['dapp']>['networks'][number]

/** The one account that the page of an EVM chain sees at a time. */
export type DappAccount = {
  /** As apps know it. */
  id: string
  address: string
  network: DappNetwork
}

export function findDappAccount(
  manifest: KovaAppManifest,
  accounts: readonly Account[],
  accountId: string | undefined,
): DappAccount | undefined {
  const account = accountId
    ? resolveWalletApiAccountId(accountsOfApp(manifest, accounts), accountId)?.account
    : undefined
  if (!accountId || !account || hasTokenAccountType(account)) return undefined
  const network = manifest.dapp?.networks.find(({ currency }) => currency === account.currency.id)
  return network && { id: accountId, address: account.freshAddress, network }
}

export type DappOptions = {
  /** The account that the user chose last for this app. */
  accountId: string | undefined
  /** The page has got another account. */
  remember(accountId: string): void
}

type Session = DappOptions & {
  manifest: KovaAppManifest
  getAccounts(): readonly Account[]
  /** Tells the page what it did not ask. */
  notify(event: string, value: unknown): void
}

export type DappSession = ReturnType<typeof createDappSession>

export function createDappSession(session: Session) {
  const { manifest, getAccounts, remember, notify } = session
  let accountId = session.accountId
  const getAccount = () => findDappAccount(manifest, getAccounts(), accountId)
  return {
    manifest,
    getAccount,
    select(nextId: string | undefined) {
      if (!nextId || nextId === accountId) return
      const before = getAccount()
      accountId = nextId
      const account = getAccount()
      if (!account) return
      if (account.network.chainID !== before?.network.chainID) {
        notify('chainChanged', toHex(account.network.chainID))
      }
      notify('accountsChanged', [account.address])
      remember(nextId)
    },
  }
}

export const toHex = (number: number) => `0x${number.toString(16)}`
