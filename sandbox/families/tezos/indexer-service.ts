import { failure, jsonService, type Query, type SandboxService } from '../../service.ts'
import type { Row, TezosChain } from './chain.ts'
import { type Baker, isReady, sumRequests, type Token, UNSTAKE_TIME } from './state.ts'

/** What names an account. */
const parties = new Set([
  'sender',
  'initiator',
  'target',
  'baker',
  'newDelegate',
  'originatedContract',
])

/** The part of the indexer's interface that the wallet uses. */
export function createIndexerService(chain: TezosChain, bakers: readonly Baker[]): SandboxService {
  const nameOf = (address: unknown) => {
    const alias = bakers.find(baker => baker.address === address)?.name
    return { address, ...(alias && { alias }) }
  }
  const describeRow = (row: Row) =>
    Object.fromEntries(
      Object.entries(row).map(([name, value]) => [
        name,
        parties.has(name) && value !== undefined ? nameOf(value) : value,
      ]),
    )
  const describeToken = ({ address, alias, standard, tokenId, metadata }: Token) => ({
    contract: { address, alias },
    tokenId,
    standard,
    metadata,
  })
  const limitTo = <Item>(items: Item[], { limit = '100' }: Query) => items.slice(0, Number(limit))
  const before = (id: number, last: string | undefined) => !last || id < Number(last)

  const service = jsonService('tezos-indexer', {
    '/v1/head': () => ({ ...chain.getBlock(), chain: 'mainnet' }),
    '/v1/blocks/:level': ({ level, operations }) => {
      const block = chain.getBlock(Number(level))
      if (!block) return failure(404, 'no block')
      const rows = operations ? chain.listRows().filter(row => row.level === block.level) : []
      const listOf = (type: string) => rows.filter(row => row.type === type).map(describeRow)
      return {
        ...block,
        ...(operations && {
          ...{ transactions: listOf('transaction'), originations: listOf('origination') },
          ...{ delegations: listOf('delegation'), staking: listOf('staking') },
          reveals: listOf('reveal'),
        }),
      }
    },
    '/v1/accounts/activity': query => {
      const { addresses = '', types = '', roles = '', lastId } = query
      const found = chain
        .listRows()
        .filter(row => types.split(',').includes(row.type) && before(row.id, lastId))
        .filter(row => roles.split(',').some(role => row[role] === addresses))
      return limitTo(found, query).map(describeRow)
    },
    '/v1/accounts/:address': ({ address = '' }) => {
      const account = chain.state().accounts.get(address)
      if (!account) return { type: 'empty', address, counter: chain.state().counter }
      const { free, staked, baker, counter, publicKey } = account
      const unstaked = sumRequests(account)
      return {
        type: 'user',
        address,
        balance: Number(free + staked + unstaked),
        stakedBalance: Number(staked),
        unstakedBalance: Number(unstaked),
        counter,
        revealed: !!publicKey,
        ...(publicKey && { publicKey }),
        ...(baker && { delegate: nameOf(baker) }),
      }
    },
    '/v1/staking/unstake_requests': ({ staker = '' }) =>
      (chain.state().accounts.get(staker)?.requests ?? []).map(request => ({
        id: request.id,
        status: isReady(request) ? 'finalizable' : 'pending',
        actualAmount: Number(request.amount),
        firstTime: new Date(request.time).toISOString(),
        unlockTime: new Date(request.time + UNSTAKE_TIME).toISOString(),
        baker: nameOf(request.baker),
      })),
    '/v1/delegates': ({ offset }) =>
      (offset === '0' ? bakers : []).map(({ address, name, limit, fee, own }) => ({
        address,
        alias: name,
        limitOfStakingOverBaking: limit * 1e6,
        edgeOfBakingOverStaking: fee * 1e9,
        stakedBalance: Number(own),
        externalStakedBalance: 0,
      })),
    '/v1/tokens': ({ contract, tokenId }) =>
      chain
        .state()
        .tokens.filter(token => token.address === contract && token.tokenId === tokenId)
        .map(describeToken),
    '/v1/tokens/balances': ({ account = '', 'offset.cr': last }) =>
      chain.state().tokens.flatMap((token, index) => {
        const balance = token.holdings.get(account)
        if (!balance || (last && index + 1 <= Number(last))) return []
        return [{ id: index + 1, balance: String(balance), token: describeToken(token) }]
      }),
    '/v1/tokens/transfers': query => {
      const { 'anyof.from.to': address, 'level.ge': first, 'offset.cr': last } = query
      const found = chain
        .listTransfers()
        .filter(({ from, to }) => from === address || to === address)
        .filter(({ id, level }) => before(id, last) && level >= Number(first))
      return limitTo(found, query).map(({ token, from, to, amount, ...transfer }) => ({
        ...transfer,
        token: describeToken(token),
        from: nameOf(from),
        to: nameOf(to),
        amount: String(amount),
      }))
    },
    '/v1/operations/transactions': ({ 'id.in': ids = '' }) =>
      chain
        .listRows()
        .filter(({ id }) => ids.split(',').includes(String(id)))
        .map(({ id, hash }) => ({ id, hash })),
    '/v1/operations/:hash': ({ hash }) => chain.listRows().filter(row => row.hash === hash),
  })
  return {
    ...service,
    answer(request) {
      chain.keepTime()
      return service.answer(request)
    },
  }
}
