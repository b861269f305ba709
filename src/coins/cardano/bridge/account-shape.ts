import { decodeAccountId, encodeAccountId } from '#core/accounts/account-id.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountShapeInfo, GetAccountShape } from '#core/bridge-builders/account-shape.ts'
import { isBehind, keepAsKnown } from '#core/generic-bridge/node-behind.ts'
import {
  arrangeHistory,
  attachSubOperations,
  updateHistory,
} from '#core/generic-bridge/reading/account-history.ts'
import { readTogether } from '#core/generic-bridge/reading/chain-balances.ts'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import { resolveTokens, updateTokenAccounts } from '#core/generic-bridge/reading/token-accounts.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { requireChain } from '#core/network/right-chain.ts'
import type { CardanoAccount, CardanoResources, CardanoToken } from '../account.ts'
import { getStakeCredential } from '../address/account-key.ts'
import { joinBaseAddress, writeAddress } from '../address/address-text.ts'
import { formatCardanoPath } from '../address/path.ts'
import { getCardanoConfig } from '../config.ts'
import { listMovements } from '../history/movements.ts'
import { findStakeEvents } from '../history/stake-events.ts'
import { listUtxos } from '../history/utxos.ts'
import { getNetworkParameters } from '../network-parameters.ts'
import { getDelegationInfo, getNetworkInfo } from '../node/indexer.ts'
import { createCardanoTokenMapping } from '../token-hooks.ts'
import { getAssetId, mergeTokens, sumAmounts } from '../tokens.ts'
import { parseAddress } from '../transaction/library.ts'
import { keepTokens } from '../transaction/pay.ts'
import { discoverAccountCredentials } from './discover-credentials.ts'

type Info = AccountShapeInfo<CardanoAccount>

export const getAccountShape: GetAccountShape<CardanoAccount> = async (
  info,
  { blacklistedTokenIds },
) => {
  const { currency, index, initialAccount, rest, derivationMode } = info
  const xpub = rest.publicKey ?? decodeAccountId(initialAccount?.id ?? '').xpubOrAddress
  const identity = { type: 'js', version: '2', currencyId: currency.id, derivationMode }
  const id = encodeAccountId({ ...identity, xpubOrAddress: xpub })
  const { blockHeight, resources, fresh, address, movements } = await readChain(info, xpub)
  if (initialAccount && isBehind(blockHeight, initialAccount)) return keepAsKnown(initialAccount)

  const { utxos, delegation, protocolParams } = resources
  const owner = { id, freshAddress: writeAddress(address) }
  const coins = sumAmounts(utxos)
  const tokens = mergeTokens(utxos.flatMap(utxo => utxo.tokens))
  // They travel only with coins beside them, which can then not be sent.
  const besideTokens = sumAmounts(keepTokens(tokens, parseAddress(address), protocolParams))
  return {
    ...{ id, xpub, index, blockHeight },
    balance: coins.plus(delegation?.rewards ?? 0),
    spendableBalance: BigNumber.max(0, coins.minus(besideTokens)),
    ...(await arrangeAccount(info, owner, movements, tokens, blacklistedTokenIds)),
    freshAddress: owner.freshAddress,
    freshAddressPath: formatCardanoPath(fresh.path),
    cardanoResources: resources,
  }
}

async function readChain({ currency, index, initialAccount }: Info, xpub: string) {
  const config = getCardanoConfig(currency)
  const { networkId } = getNetworkParameters(currency.id)
  const stake = getStakeCredential(xpub, index)
  const known = initialAccount?.cardanoResources
  // They hardly ever change, and a payment asks for them anew.
  const readRules = () =>
    getNetworkInfo(config).catch(error => {
      if (known) return known
      throw error
    })
  let delegation: CardanoResources['delegation']
  // Rewards that are paid out meanwhile would count twice, or not at all.
  const readRewards = async () => {
    delegation = await getDelegationInfo(config, stake.key)
    return delegation?.rewards.toFixed()
  }
  const [{ bound: discovery }, { protocolParams }] = await Promise.all([
    readTogether(readRewards, () => discoverAccountCredentials(config, xpub, index, known)),
    readRules(),
  ])
  const { transactions, blockHeight, externalCredentials, internalCredentials } = discovery
  const credentials = [...externalCredentials, ...internalCredentials]
  const fresh = externalCredentials.find(({ isUsed }) => !isUsed)
  if (!fresh) throw new Error('cardano: the account has no unused address')
  const address = joinBaseAddress(networkId, fresh.key, stake.key)

  const utxos = listUtxos(transactions, credentials)
  // Nobody names the chain, but an address does.
  for (const { address } of utxos) {
    requireChain(nameNetwork(networkId), nameNetwork(Number(address[1])))
  }

  const ownKeys = new Set(credentials.map(({ key }) => key))
  const owner = { freshAddress: writeAddress(address), isOwn: (key: string) => ownKeys.has(key) }
  const { stakeKeyDeposit } = protocolParams
  // The balance counts all outputs: only its line in the history may be missing.
  const movements = await readRecords('cardano', transactions, transaction =>
    listMovements(
      transaction,
      owner,
      findStakeEvents(transaction, stake.key, networkId, stakeKeyDeposit),
    ),
  )
  const resources: CardanoResources = {
    externalCredentials,
    internalCredentials,
    ...(delegation && { delegation }),
    utxos,
    protocolParams,
  }
  return { blockHeight, resources, fresh, address, movements }
}

const nameNetwork = (id: number): string => `Cardano (${id === 1 ? 'mainnet' : 'test network'})`

/** The histories of the account and of its tokens. */
async function arrangeAccount(
  { currency, initialAccount }: Info,
  owner: { id: string; freshAddress: string },
  movements: ChainOperation[],
  tokens: CardanoToken[],
  hiddenTokenIds?: string[],
) {
  const balances = tokens.map(token => ({
    asset: {
      type: 'token',
      assetReference: getAssetId(token),
      assetOwner: owner.freshAddress,
    },
    value: BigInt(token.amount.toFixed()),
  }))
  const hooks = createCardanoTokenMapping(currency.id)
  const assets = [...movements, ...balances].map(({ asset }) => asset)
  const known = initialAccount?.subAccounts ?? []
  const search = { owner: owner.freshAddress, assets, known, hiddenTokenIds }
  const { findToken } = await resolveTokens({ hooks }, search)
  const history = arrangeHistory(toOperations(movements, owner), owner, findToken)
  const subAccounts = updateTokenAccounts({
    accountId: owner.id,
    known,
    balances,
    operations: history.tokenOperations,
    findToken,
    hiddenTokenIds,
    fromHeight: 0,
    isAddressUsed: true,
  })
  const operations = updateHistory(initialAccount?.operations ?? [], history.operations, 0)
  return {
    operations: attachSubOperations(operations, subAccounts),
    operationsCount: operations.length,
    subAccounts,
  }
}
