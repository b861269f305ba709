import type { DescribeAssets } from '../family.ts'
import { jsonService } from '../service.ts'
import { describeMessage } from './evm/typed-descriptors.ts'
import { type Order, perpsApp, placeOrders, prepareOrder } from './perpetuals/orders.ts'
import {
  getBalance,
  withdraw,
  withdrawalPlace,
  writeDollars,
} from './perpetuals/trading-accounts.ts'

// No coin family, but an exchange that has its own app for the device.

export const apps = [perpsApp]

type Body = Partial<Record<'address' | 'size' | 'swapId' | 'signature', string>> & {
  actions?: Order[]
  signatures?: Parameters<typeof placeOrders>[2]
}

/** Where the page of the exchange has its facts from. */
const perpsService = jsonService('perps', {
  '/balance': (_query, body) => ({
    balance: writeDollars(getBalance((body as Body).address ?? '')),
  }),
  '/withdraw'(_query, body) {
    const { swapId, signature } = body as Body
    return withdraw(swapId, signature)
  },
  '/order': (_query, body) => prepareOrder((body as Body).size ?? '0'),
  '/place'(_query, body) {
    const { address = '', actions = [], signatures = [] } = body as Body
    return placeOrders(address, actions, signatures)
  },
})
export const services = [perpsService]

/** So that the device can show a withdrawal. */
export const describe: DescribeAssets = (collection, query) => {
  const { output, chain_id: chainId, contracts } = query
  const isAsked =
    collection === 'dapps' &&
    output === 'eip712_signatures' &&
    Number(chainId) === withdrawalPlace.chainId &&
    contracts === withdrawalPlace.contract
  if (!isAsked) return []
  return [
    describeMessage(withdrawalPlace, 'Perpetual exchange', [
      { format: 'raw', path: 'amount', label: 'Withdraw dollars' },
      { format: 'raw', path: 'destination', label: 'To' },
    ]),
  ]
}
