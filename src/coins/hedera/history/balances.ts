import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import type { Asset, Balance, BalanceOptions } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { ifTold } from '#core/network/if-told.ts'
import {
  type AccountRecord,
  fetchAccount,
  fetchHoldings,
  type Holding,
  isBarred,
  readCoins,
} from '../node/accounts.ts'
import { fetchContractBalance } from '../node/contracts.ts'
import { fetchListedContracts } from '../node/listed-contracts.ts'
import { listTransferLogs } from './contract-tokens.ts'

/** The coin comes first. */
export async function getBalance(
  address: string,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const { knownAssets = [], scanAssetsMinHeight = 0 } = options
  const account = await fetchAccount(address)
  if (!account) return [{ value: 0n, asset: { type: 'native' } }]
  const [holdings, contractTokens] = await Promise.all([
    fetchHoldings(address),
    listContractTokens(account, knownAssets, scanAssetsMinHeight),
  ])
  return [
    { value: readCoins(account), asset: { type: 'native' } },
    ...holdings.map(toBalance),
    ...contractTokens,
  ]
}

function toBalance(holding: Holding): Balance {
  const { token_id, balance } = holding
  const asset = { type: 'hts', assetReference: token_id }
  if (balance === null) return { value: 0n, asset, isUntold: true }
  const value = exactNumber.parse(balance)
  return { value, asset, ...(isBarred(holding) && { locked: value }) }
}

/** Nobody lists them with an account: each contract is asked by itself. */
async function listContractTokens(
  { account: address, evm_address: owner }: AccountRecord,
  knownAssets: Asset[],
  minHeight: number,
): Promise<Balance[]> {
  const ownAssets = knownAssets.filter(({ type }) => type === 'erc20')
  if (!owner) return ownAssets.map(asset => toldBalance(asset, undefined))
  const known = ownAssets.map(({ assetReference = '' }) => assetReference)
  const others =
    minHeight > 0
      ? (await listTransferLogs(address, minHeight, knownAssets)).map(log => log.address)
      : await listAllContracts()
  const unique = [...new Set([...known, ...others].map(contract => contract.toLowerCase()))]
  const balances = await mapWithConcurrencyLimit(5, unique, async contract => {
    // One that is broken must not hold up the others. That the service answers is known by then.
    const reading = fetchContractBalance(contract, owner.toLowerCase())
    const value = await ifTold(reading)
    return toldBalance({ type: 'erc20', assetReference: contract }, value)
  })
  return balances.filter(({ value, isUntold }) => value > 0n || isUntold)
}

/** What came long ago stands in no log that is read. Coins and known tokens can be sent without the list. */
const listAllContracts = async (): Promise<string[]> => (await ifTold(fetchListedContracts())) ?? []
