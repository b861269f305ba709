import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { Asset, Balance, BalanceOptions } from '#core/model/coin-api.ts'
import { type AccountRecord, fetchAccount, fetchHoldings } from '../node/accounts.ts'
import { fetchContractBalance } from '../node/contracts.ts'
import { listTransferLogs } from './contract-tokens.ts'

type Known = { knownAssets?: Asset[]; scanAssetsMinHeight?: number }

/** The coin comes first. */
export async function getBalance(
  address: string,
  options: BalanceOptions = {},
): Promise<Balance[]> {
  const { knownAssets = [], scanAssetsMinHeight = 0 }: Known = options
  const account = await fetchAccount(address)
  if (!account) return [{ value: 0n, asset: { type: 'native' } }]
  const [holdings, contractTokens] = await Promise.all([
    fetchHoldings(address),
    listContractTokens(account, knownAssets, scanAssetsMinHeight),
  ])
  return [
    { value: BigInt(account.balance?.balance ?? 0), asset: { type: 'native' } },
    ...holdings.map(({ token_id, balance, freeze_status, kyc_status }) => {
      const isHeld = freeze_status === 'FROZEN' || kyc_status === 'REVOKED'
      const value = BigInt(balance)
      return {
        value,
        asset: { type: 'hts', assetReference: token_id },
        ...(isHeld && { locked: value }),
      }
    }),
    ...contractTokens,
  ]
}

/** Contracts in which an account has once had something, as far as this session knows. */
const knownContracts = new Map<string, Set<string>>()

/** Nobody lists them with an account: each contract is asked by itself. */
async function listContractTokens(
  { account: address, evm_address: owner }: AccountRecord,
  knownAssets: Asset[],
  minHeight: number,
): Promise<Balance[]> {
  const remembered = knownContracts.get(address)
  const logs = remembered && minHeight === 0 ? [] : await listTransferLogs(address, minHeight)
  const contracts = new Set([
    ...(remembered ?? []),
    ...knownAssets
      .filter(({ type }) => type === 'erc20')
      .map(({ assetReference = '' }) => assetReference.toLowerCase()),
    ...logs.map(log => log.address.toLowerCase()),
  ])
  knownContracts.set(address, contracts)
  if (!owner) return []
  return mapWithConcurrencyLimit(4, [...contracts], async contract => ({
    value: await fetchContractBalance(contract, owner.toLowerCase()),
    asset: { type: 'erc20', assetReference: contract },
  }))
}
