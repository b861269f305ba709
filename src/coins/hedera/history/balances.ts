import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { log } from '#core/log/log.ts'
import type { Asset, Balance, BalanceOptions } from '#core/model/coin-api.ts'
import { type AccountRecord, fetchAccount, fetchHoldings, isBarred } from '../node/accounts.ts'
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
    { value: BigInt(account.balance?.balance ?? 0), asset: { type: 'native' } },
    ...holdings.map(holding => {
      const value = BigInt(holding.balance)
      return {
        value,
        asset: { type: 'hts', assetReference: holding.token_id },
        ...(isBarred(holding) && { locked: value }),
      }
    }),
    ...contractTokens,
  ]
}

/** Nobody lists them with an account: each contract is asked by itself. */
async function listContractTokens(
  { account: address, evm_address: owner }: AccountRecord,
  knownAssets: Asset[],
  minHeight: number,
): Promise<Balance[]> {
  if (!owner) return []
  const known = knownAssets
    .filter(({ type }) => type === 'erc20')
    .map(({ assetReference = '' }) => assetReference)
  const others =
    minHeight > 0
      ? (await listTransferLogs(address, minHeight)).map(log => log.address)
      : await listAllContracts()
  const unique = [...new Set([...known, ...others].map(contract => contract.toLowerCase()))]
  const balances = await mapWithConcurrencyLimit(10, unique, async contract => ({
    value: await fetchContractBalance(contract, owner.toLowerCase()),
    asset: { type: 'erc20', assetReference: contract },
  }))
  return balances.filter(({ value }) => value > 0n)
}

/** What came long ago stands in no log that is read. Coins and known tokens can be sent without the list. */
const listAllContracts = (): Promise<string[]> =>
  fetchListedContracts().catch(error => {
    log('hedera', 'the list of tokens gives no answer', error)
    return []
  })
