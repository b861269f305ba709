import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import type { CoinApi, CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import type { CantonAccountInfo } from './account.ts'
import { getFingerprint, isUnnamedParty, isValidCantonAddress } from './address.ts'
import { readCantonConfig, UNIT_DECIMALS } from './config.ts'
import { getBalance } from './history/balances.ts'
import { listOperations } from './history/list-operations.ts'
import {
  fetchBalances,
  fetchLedgerEnd,
  fetchOffers,
  findParties,
  isTransactionKnown,
  type PartyRecord,
} from './node/gateway.ts'
import { broadcast, combine, hashSigned } from './transaction/broadcast.ts'
import { craftTransaction } from './transaction/craft-transaction.ts'
import { estimateFees } from './transaction/estimate-fees.ts'
import { validateIntent } from './transaction/validate-intent.ts'

export const cantonApi: CoinApi = {
  ...createBaseCoinApi(),
  async lastBlock(context) {
    const { height, time } = await fetchLedgerEnd(context)
    return { height, hash: '', time: new Date(time) }
  },
  getBalance: withoutOptions(async (context, address) =>
    getBalance(context, await findPartyName(context, address)),
  ),
  listOperations: async (context, address, options) =>
    listOperations(context, await findPartyName(context, address), options),
  getAccountInfo,
  // The gateway counts everything in the coin's smallest unit.
  getTokenDecimals: () => UNIT_DECIMALS,
  validateAddress: (_context, address) => isValidCantonAddress(address),
  estimateFees,
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures, options) => combine(unsigned, signatures, options),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction: isTransactionKnown,
}

async function getAccountInfo(
  context: CoinApiContext,
  address: string,
): Promise<CantonAccountInfo> {
  const name = await findPartyName(context, address)
  const [parties, balances, offers, config] = await Promise.all([
    findOwnParties(context, address),
    fetchBalances(context, name),
    ifTold(fetchOffers(context, name)),
    readCantonConfig(context),
  ])
  // The network may have given its key another one.
  const party = parties.find(({ party_id }) => party_id === name) ?? parties[0]
  return { type: 'canton', party, balances, offers, config }
}

/** A party with another key would be somebody else's. */
async function findOwnParties(context: CoinApiContext, address: string): Promise<PartyRecord[]> {
  const fingerprint = getFingerprint(address)
  const parties = await findParties(context, fingerprint)
  return parties.filter(({ party_id }) => getFingerprint(party_id) === fingerprint)
}

/** Until the wallet has heard of its party, the account has no name. */
async function findPartyName(context: CoinApiContext, address: string): Promise<string> {
  if (!isUnnamedParty(address)) return address
  const [party] = await findOwnParties(context, address)
  return party?.party_id ?? address
}
