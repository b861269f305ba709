import { encodeAccountId } from '#core/accounts/account-id.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { replaceOperations } from '#core/operations/merge-operations.ts'
import type { BitcoinAccount } from '../account.ts'
import { getExplorer } from '../node/currency-explorer.ts'
import { listOperations } from './account-operations.ts'
import { filterOperations } from './filter-operations.ts'
import { createWalletAccount, getWalletAccountPath, makeWalletParams } from './wallet-account.ts'
import { listUnspentOutputs } from './wallet-transactions.ts'
import { RECEIVE_BRANCH } from './xpub-engine.ts'
import { syncXpub } from './xpub-sync.ts'

/** Reads an account from the explorer. Its operations are the whole history each time. */
export const getAccountShape: GetAccountShape<BitcoinAccount> = async (
  { currency, derivationMode, index, initialAccount, rest },
  { isUserRefresh },
) => {
  const xpub = initialAccount?.xpub ?? rest.xpub
  if (typeof xpub !== 'string') throw new Error('an account needs its extended public key')
  // An account that was cleared has no height, and is read anew.
  const known = initialAccount?.blockHeight
    ? initialAccount.bitcoinResources?.walletAccount
    : undefined
  const { params, xpub: engine } =
    known ?? createWalletAccount(makeWalletParams(currency, derivationMode, index), xpub)
  const explorer = getExplorer(currency.id)
  const walletAccount = { params, xpub: await syncXpub(engine, explorer, undefined, isUserRefresh) }

  const { freshAddress, freshAddressIndex, currentBlockHeight } = walletAccount.xpub
  const id = encodeAccountId({
    type: 'js',
    version: '2',
    currencyId: currency.id,
    xpubOrAddress: xpub,
    derivationMode,
  })
  const utxos = listUnspentOutputs(walletAccount.xpub)
  const balance = utxos.reduce((sum, { value }) => sum.plus(value), new BigNumber(0))
  const operations = replaceOperations(
    initialAccount?.operations ?? [],
    filterOperations(listOperations(walletAccount.xpub, id)),
  )
  return {
    id,
    xpub,
    balance,
    spendableBalance: balance,
    blockHeight: currentBlockHeight,
    freshAddress,
    freshAddressPath: `${getWalletAccountPath(params)}/${RECEIVE_BRANCH}/${freshAddressIndex}`,
    operations,
    operationsCount: operations.length,
    bitcoinResources: { utxos, walletAccount },
  }
}
