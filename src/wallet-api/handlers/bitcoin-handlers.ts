import { bytesToHex } from '@noble/hashes/utils.js'
import { type BitcoinAccount, getBitcoinWalletAccount } from '#coins/bitcoin/account.ts'
import { cryptoFactory } from '#coins/bitcoin/address/currency-codec.ts'
import {
  CHANGE_BRANCH,
  getXpubAddresses,
  RECEIVE_BRANCH,
} from '#coins/bitcoin/engine/xpub-engine.ts'
import { hasTokenAccountType } from '#core/accounts/account-parts.ts'
import { JobQueue } from '#core/async/job-queue.ts'
import { delay } from '#core/async/retry.ts'
import type { WalletApiWalletHandlers } from '../server/method-table.ts'
import { type AppHost, getAppAccount } from './app-host.ts'
import { type RequestName, withReports } from './tracker.ts'

type BitcoinAddress = { address: string; publicKey: string; path: string; intention: 'payment' }

/** What Bitcoin apps may know of an account without asking its owner. */
export function createBitcoinHandlers(host: AppHost): WalletApiWalletHandlers {
  // Keys take the page's own time to derive: between two requests others get their turn.
  const queue = new JobQueue()
  const answer = <Result>(
    name: RequestName,
    accountId: string,
    read: (account: BitcoinAccount) => Promise<Result>,
  ) =>
    withReports(host, name, () =>
      queue.run(async () => {
        await delay(0)
        return read(getBitcoinAccount(host, accountId))
      }),
    )
  return {
    'bitcoin.getXpub': ({ accountId }) =>
      answer('bitcoinFamilyAccountXpub', accountId, async ({ xpub }) => {
        if (!xpub) throw new Error('account xpub not available')
        return xpub
      }),
    'bitcoin.getAddress': ({ accountId, derivationPath }) =>
      answer('bitcoinFamilyAccountAddress', accountId, account =>
        getBitcoinAddress(account, derivationPath),
      ),
    'bitcoin.getPublicKey': ({ accountId, derivationPath }) =>
      answer('bitcoinFamilyAccountPublicKey', accountId, account =>
        getBitcoinPublicKey(account, derivationPath),
      ),
    'bitcoin.getAddresses': ({ accountId, intentions }) =>
      answer('bitcoinFamilyAccountAddresses', accountId, async account =>
        intentions?.length && !intentions.includes('payment') ? [] : listBitcoinAddresses(account),
      ),
  }
}

function getBitcoinAccount(host: AppHost, accountId: string): BitcoinAccount {
  const { account } = getAppAccount(host, accountId)
  if (hasTokenAccountType(account) || account.currency.family !== 'bitcoin') {
    throw new Error('account requested is not a bitcoin family account')
  }
  return account
}

async function getBitcoinAddress(account: BitcoinAccount, path?: string): Promise<string> {
  if (!path) return account.freshAddress
  const { xpub, currencyId, derivationMode } = getBitcoinWalletAccount(account).xpub
  return cryptoFactory(currencyId).getAddress(derivationMode, xpub, ...parsePath(path))
}

async function getBitcoinPublicKey(account: BitcoinAccount, path?: string): Promise<string> {
  const { xpub, currencyId } = getBitcoinWalletAccount(account).xpub
  // The levels of the fresh address below the account: "84'/0'/0'/0/5" ends in "0/5".
  const place = path || (account.freshAddressPath.split("'/").at(-1) ?? '')
  return bytesToHex(await cryptoFactory(currencyId).getPubkeyAt(xpub, ...parsePath(place)))
}

/** Below the account, so no level is hardened. */
function parsePath(path: string): [branch: number, index: number] {
  const [branch, index] = path
    .split('/')
    .map(level => (/^\d{1,10}$/.test(level) ? Number(level) : -1))
  const isLevel = (level: number | undefined) =>
    level !== undefined && level >= 0 && level < 2 ** 31
  if (!isLevel(branch) || !isLevel(index)) throw new Error('Invalid derivationPath')
  return [branch as number, index as number]
}

/** Where money lies, and the next addresses of both branches. */
async function listBitcoinAddresses(account: BitcoinAccount): Promise<BitcoinAddress[]> {
  const { params, xpub: engine } = getBitcoinWalletAccount(account)
  const { xpub, currencyId, derivationMode } = engine
  const { getAddress, getPubkeyAt } = cryptoFactory(currencyId)
  const known = getXpubAddresses(engine)
  const funded = new Set(account.bitcoinResources?.utxos.map(({ address }) => address))

  const places = [RECEIVE_BRANCH, CHANGE_BRANCH].flatMap(branch => {
    const ofBranch = known.filter(record => record.account === branch)
    const highest = Math.max(0, ...ofBranch.map(({ index }) => index))
    const holding = ofBranch.filter(({ address }) => funded.has(address)).map(({ index }) => index)
    const first = branch === RECEIVE_BRANCH ? [0] : []
    return [...new Set([...first, ...holding, highest + 1, highest + 2])].map(index => ({
      branch,
      index,
      address: ofBranch.find(record => record.index === index)?.address,
    }))
  })
  return Promise.all(
    places.map(async ({ branch, index, address }) => ({
      address: address ?? (await getAddress(derivationMode, xpub, branch, index)),
      publicKey: bytesToHex(await getPubkeyAt(xpub, branch, index)),
      path: `m/${params.path}/${params.index}'/${branch}/${index}`,
      intention: 'payment' as const,
    })),
  )
}
