import { hexToBytes } from '@noble/hashes/utils.js'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { writeContractWord } from '#core/encoding/contract-call.ts'
import { toldBalance } from '#core/generic-bridge/reading/chain-balances.ts'
import { readAllPages } from '#core/generic-bridge/reading/history-pages.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { exactNumber } from '#core/network/answer-fields.ts'
import { readRecords } from '#core/network/read-records.ts'
import { toHexAddress } from '../address.ts'
import { fetchAccount, readContractNumber } from '../node/accounts.ts'
import { computeFreezeState, type FreezeState, sumLocked } from '../staking/freeze-state.ts'
import { fetchTokenTransfers, tokenTransferRecord } from './node-records.ts'

const coin = { type: 'native' }

/** First the coins, which hold what is locked, then the stakes and the tokens. */
export async function getTronBalances(
  context: CoinApiContext,
  address: string,
): Promise<Balance[]> {
  const account = await fetchAccount(context, address)
  if (!account) {
    const tokens = await findTokens(context, address)
    return [{ value: 0n, locked: 0n, asset: coin }, ...tokens]
  }
  const { balance = 0, assetV2 = [], trc20 = [] } = account
  const state = computeFreezeState(account)
  const locked = sumLocked(state)
  return [
    { value: exactNumber.parse(balance) + locked, locked, asset: coin },
    ...listStakes(state, address),
    ...assetV2.map(({ key, value }) => toBalance('trc10', key, value)),
    ...trc20.flatMap(token =>
      Object.entries(token).map(([contract, value]) => toBalance('trc20', contract, value)),
    ),
  ]
}

/** Without its name, a known token would read 0: better no answer. */
function toBalance(type: string, assetReference: string, value: unknown): Balance {
  if (!assetReference) throw new Error('The node tells a balance and not of what')
  const units = /^\d+$/.test(String(value)) ? BigInt(String(value)) : undefined
  return toldBalance({ type, assetReference }, units)
}

/** So that nobody takes back more than there is. */
function listStakes({ frozen }: FreezeState, address: string): Balance[] {
  return (['bandwidth', 'energy'] as const).flatMap(side => {
    const { amount } = frozen[side] ?? {}
    if (!amount) return []
    const resource = side.toUpperCase()
    const stake = {
      uid: resource,
      address,
      state: 'active',
      asset: coin,
      amount,
      actions: ['unfreeze'],
      details: { resource },
    }
    return [{ value: amount, locked: amount, asset: coin, stake }]
  })
}

const REQUESTS_AT_ONCE = 5

/** The chain keeps no account for an address that never got TRX: only the contracts know what it has. */
async function findTokens(context: CoinApiContext, address: string): Promise<Balance[]> {
  const transfers = await readAllPages(cursor =>
    fetchTokenTransfers(context, address, { cursor, minTime: 0 }),
  )
  const named = await readRecords('tron', transfers, record => {
    const { address: contract } = tokenTransferRecord.parse(record).token_info ?? {}
    return contract ? [contract] : []
  })
  const contracts = [...new Set(named)]
  const balances = await mapWithConcurrencyLimit(REQUESTS_AT_ONCE, contracts, async contract =>
    toBalance('trc20', contract, await fetchTokenBalance(context, contract, address)),
  )
  return balances.filter(({ value, isUntold }) => value > 0n || isUntold)
}

export async function fetchTokenBalance(
  context: CoinApiContext,
  contract: string,
  address: string,
): Promise<bigint | undefined> {
  const parameter = hexToBytes(writeContractWord(toHexAddress(address).slice(2)))
  const method = 'balanceOf(address)'
  const call = { owner: address, contract, method, parameter }
  return readContractNumber(context, call)
}
