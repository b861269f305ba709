import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { createBaseCoinApi, takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import type { Asset, CoinApi } from '#core/model/coin-api.ts'
import { getAccountInfo } from './account.ts'
import { isProblem, readRecipient } from './address.ts'
import { getBalance } from './history/balances.ts'
import { fetchLastBlock, getRewards, listOperations } from './history/list-operations.ts'
import { fetchContractDecimals } from './node/contracts.ts'
import { fetchToken } from './node/tokens.ts'
import { getStakes, getValidators } from './staking/validators.ts'
import { broadcast, findBroadcast } from './transaction/broadcast.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { encodeSigned, hashSigned } from './transaction/encode-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const hederaApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchLastBlock,
  getBalance: (_context, address, options) => getBalance(address, options),
  listOperations: (_context, address, options) => listOperations(address, options),
  getStakes: (_context, address) => getStakes(address),
  getRewards: (_context, address, { cursor } = {}) => getRewards(address, cursor),
  getValidators,
  getAccountInfo: (_context, address) => getAccountInfo(address),
  getTokenDecimals: (_context, asset) => getTokenDecimals(asset),
  validateAddress: (_context, address) => !isProblem(readRecipient(address)),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashSigned(hexToBytes(signed)),
  findBroadcast: (_context, signed) => findBroadcast(signed),
}

async function getTokenDecimals({ type, assetReference }: Asset): Promise<number | undefined> {
  if (!assetReference) return undefined
  if (type === 'erc20') return fetchContractDecimals(assetReference)
  return Number((await fetchToken(assetReference)).decimals)
}

function combine(
  unsigned: string,
  signatures: string[],
  { pubkey }: { pubkey?: string } = {},
): string {
  const signature = takeOnlySignature('Hedera', signatures)
  if (!pubkey) throw new Error('hedera: public key is required to combine the transaction')
  return bytesToHex(encodeSigned(hexToBytes(unsigned), pubkey, signature))
}
