import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { isBehind, keepAsKnown } from '#core/generic-bridge/node-behind.ts'
import {
  arrangeHistory,
  attachSubOperations,
  updateHistory,
} from '#core/generic-bridge/reading/account-history.ts'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import { resolveTokens, updateTokenAccounts } from '#core/generic-bridge/reading/token-accounts.ts'
import type { CardanoAccount } from '../account.ts'
import { getStakeCredential } from '../address/account-key.ts'
import { joinBaseAddress, writeAddress } from '../address/address-text.ts'
import { formatCardanoPath } from '../address/path.ts'
import { getCardanoConfig } from '../config.ts'
import { type HistoryOwner, listMovements } from '../history/movements.ts'
import { findStakeEvents } from '../history/stake-events.ts'
import { listUtxos } from '../history/utxos.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import { getDelegationInfo, getNetworkInfo } from '../node/indexer.ts'
import { createCardanoTokenMapping } from '../token-hooks.ts'
import { getAssetId, mergeTokens, sumAmounts } from '../tokens.ts'
import { parseAddress } from '../transaction/library.ts'
import { keepTokens } from '../transaction/pay.ts'
import { discoverAccountCredentials } from './discover-credentials.ts'

export const getAccountShape: GetAccountShape<CardanoAccount> = async (
  { currency, index, initialAccount, rest, derivationMode },
  { blacklistedTokenIds },
) => {
  const xpub = rest.publicKey ?? decodeAccountId(initialAccount?.id ?? '').xpubOrAddress
  const identity = { type: 'js', version: '2', currencyId: currency.id, derivationMode }
  const id = encodeAccountId({ ...identity, xpubOrAddress: xpub })
  const config = getCardanoConfig(currency)
  const { networkId } = getNetworkParameters(currency.id)
  const stake = getStakeCredential(xpub, index)

  const [discovery, delegation, { protocolParams }] = await Promise.all([
    discoverAccountCredentials(config, xpub, index, initialAccount?.cardanoResources),
    getDelegationInfo(config, stake.key),
    getNetworkInfo(config),
  ])
  const { blockHeight, transactions, externalCredentials, internalCredentials } = discovery
  if (initialAccount && isBehind(blockHeight, initialAccount)) return keepAsKnown(initialAccount)

  const credentials = [...externalCredentials, ...internalCredentials]
  const ownKeys = new Set(credentials.map(({ key }) => key))
  const fresh = externalCredentials.find(({ isUsed }) => !isUsed) ?? stake
  const freshAddress = joinBaseAddress(networkId, fresh.key, stake.key)
  const owner: HistoryOwner = {
    freshAddress: writeAddress(freshAddress),
    isOwn: key => ownKeys.has(key),
  }
  const movements = transactions.flatMap(transaction =>
    listMovements(
      transaction,
      owner,
      findStakeEvents(transaction, stake.key, networkId, protocolParams.stakeKeyDeposit),
    ),
  )

  const utxos = listUtxos(transactions, credentials)
  const held = mergeTokens(utxos.flatMap(({ tokens }) => tokens))
  const balances = held.map(token => ({
    asset: { type: 'token', assetReference: getAssetId(token) },
    value: BigInt(token.amount.toFixed()),
  }))
  const assets = [...movements, ...balances].map(({ asset }) => asset)
  const hooks = createCardanoTokenMapping(currency.id)
  const findToken = await resolveTokens({ hooks }, assets, blacklistedTokenIds)

  const operationOwner = { id, freshAddress: owner.freshAddress }
  const history = arrangeHistory(toOperations(movements, operationOwner), operationOwner, findToken)
  const subAccounts = updateTokenAccounts({
    accountId: id,
    known: initialAccount?.subAccounts ?? [],
    balances,
    operations: history.tokenOperations,
    findToken,
    hiddenTokenIds: blacklistedTokenIds,
    fromHeight: 0,
    isAddressUsed: true,
  })
  const operations = updateHistory(initialAccount?.operations ?? [], history.operations, 0)
  const coins = sumAmounts(utxos)
  // They travel only with coins beside them, which can then not be sent.
  const besideTokens = sumAmounts(keepTokens(held, parseAddress(freshAddress), protocolParams))
  return {
    id,
    xpub,
    index,
    blockHeight,
    balance: coins.plus(delegation?.rewards ?? 0),
    spendableBalance: BigNumber.max(0, coins.minus(besideTokens)),
    operations: attachSubOperations(operations, subAccounts),
    operationsCount: operations.length,
    subAccounts,
    freshAddress: owner.freshAddress,
    freshAddressPath: formatCardanoPath(fresh.path),
    cardanoResources: {
      externalCredentials,
      internalCredentials,
      ...(delegation && { delegation }),
      utxos,
      protocolParams,
    },
  }
}
