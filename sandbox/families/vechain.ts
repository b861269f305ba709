import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { hashOf } from '../services/hash.ts'
import { createVechainChain, VTHO } from './vechain/chain.ts'
import { addressAt } from './vechain/keys.ts'
import { createVechainNode } from './vechain/node-service.ts'
import { writeTransfer } from './vechain/token-call.ts'
import { vechainApp } from './vechain/vechain-app.ts'

export const apps = [vechainApp]

export const vtho = makeToken('vechain/vip180/vtho', ['VeThor', 'VTHO', 18], VTHO)
export const harbour = makeToken(
  'vechain/vip180/harbour',
  ['Harbour Token', 'HRB', 18],
  `0x${hashOf('harbour').slice(0, 40)}`,
)
export const tokens = [vtho, harbour]

export const chain = createVechainChain()

const COIN = 10n ** 18n
const bank = `0x${hashOf('vechain bank').slice(0, 40)}`
chain.give(bank, 10n ** 9n * COIN)
for (const { contractAddress } of tokens) chain.give(bank, 10n ** 9n * COIN, contractAddress)

const pay = (to: string, amount: bigint, token?: string) =>
  chain.pay(bank, [
    token
      ? { to: token, value: 0, data: writeTransfer(to, amount * COIN) }
      : { to, value: `0x${(amount * COIN).toString(16)}`, data: '0x' },
  ])

const owner = addressAt(0)
pay(owner, 12_000n)
pay(owner, 340n, VTHO)
chain.close()
pay(owner, 800n)
pay(owner, 75n, harbour.contractAddress)
pay(addressAt(1), 150n)
pay(owner, 25n)
// What staked VET earn comes without any transaction.
chain.give(owner, 5n * COIN, VTHO)
chain.close()

const node = createVechainNode(chain)
export const services = [node]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: { config_currency_vechain: { node: { url: addressOf(node.name) } } },
})

export const road: SandboxRoad = {
  currencyId: 'vechain',
  recipient: addressAt(9),
  amount: '120.5',
}
