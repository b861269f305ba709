import { TronWeb } from 'tronweb'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { hashOf } from '../services/hash.ts'
import { createTronChain } from './tron/chain.ts'
import { createEnergyLender } from './tron/energy-lender.ts'
import { addressAt } from './tron/keys.ts'
import { createNodeService, obscureToken, type Witness } from './tron/node-service.ts'
import type { ReadTransaction } from './tron/read-transaction.ts'
import { openAccount, TRX } from './tron/state.ts'
import { tronApp } from './tron/tron-app.ts'

const addressFor = (name: string) => TronWeb.address.fromHex(`41${hashOf(name).slice(0, 40)}`)

export const usdt = makeToken(
  'tron/trc20/TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
  ['Tether USD', 'USDT', 6],
  'TR7NHqjeKQxGTCi8q8ZY4pL8otSzgjLj6t',
)
/** No contract: the chain itself knows it by its number. */
export const bitTorrentOld = makeToken(
  'tron/trc10/1002000',
  ['BitTorrent Old', 'BTTOLD', 6],
  addressFor('issuer'),
)

export const apps = [tronApp]
export const tokens = [usdt, bitTorrentOld]

export const witnesses: Witness[] = ['harbour', 'northern-light', 'three-rivers'].map(
  (name, index) => ({
    address: addressFor(name),
    url: `https://www.${name}.example`,
    votes: 900_000_000 - index * 200_000_000,
  }),
)

const bank = addressFor('bank')
/** It has an account already. */
export const friend = addressFor('friend')

export const chain = createTronChain({
  accounts: new Map([
    [
      bank,
      {
        ...openAccount(),
        balance: 1_000_000_000 * TRX,
        assets: new Map([['1002000', 10 ** 12]]),
      },
    ],
    [friend, { ...openAccount(), balance: 5 * TRX }],
  ]),
  tokens: new Map(
    [usdt.contractAddress, obscureToken].map(contract => [contract, new Map([[bank, 10n ** 15n]])]),
  ),
})

let count = 0
/** What happens without this device. It costs nothing. */
export function execute(order: Pick<ReadTransaction, 'type' | 'call'> & { value: object }): void {
  const hash = hashOf(`tron ${count++}`)
  const { type, value, call } = order
  const toHex = (part: unknown) =>
    typeof part === 'string' && part.startsWith('T') ? TronWeb.address.toHex(part) : part
  const written = Object.entries(value).map(([name, part]) => [name, toHex(part)])
  const parameter = { value: { owner_address: toHex(bank), ...Object.fromEntries(written) } }
  chain.pay({
    hash,
    type,
    value: { owner_address: bank, ...value },
    ...(call && { call }),
    memo: '',
    feeLimit: 0,
    expiration: 0,
    blockBytes: '',
    blockHash: '',
    json: { contract: [{ type, parameter }] },
  })
}

const payCoins = (to: string, trx: number) =>
  execute({ type: 'TransferContract', value: { to_address: to, amount: trx * TRX } })
const payTokens = (to: string, amount: bigint, contract_address = usdt.contractAddress) =>
  execute({
    type: 'TriggerSmartContract',
    value: { contract_address },
    call: { to, amount },
  })

const owner = addressAt(0)
payCoins(owner, 2_500)
payTokens(owner, 320_000_000n)
payTokens(owner, 9_000_000_000n, obscureToken)
payCoins(owner, 40)
execute({
  type: 'TriggerSmartContract',
  value: { contract_address: addressAt(51), call_value: 999 * TRX, deceived: owner },
})
execute({
  type: 'TransferAssetContract',
  value: {
    to_address: owner,
    amount: 75_000_000,
    asset_name: Buffer.from('1002000').toString('hex'),
  },
})
// This address never got any coins, so the chain has no account for it.
payTokens(addressAt(1), 12_000_000n)
chain.close()

const node = createNodeService(chain, witnesses)
/** Who is paid for the energy that it lends. */
const payee = addressFor('energy lender')
const lender = createEnergyLender(chain, { payee, token: usdt.contractAddress })
export const services = [node, lender]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_tron: {
      explorer: { url: addressOf(node.name) },
      energyRent: {
        provider: 'tronify',
        tronify: {
          url: addressOf(lender.name),
          sourceFlag: 'sandbox',
          payees: [payee],
          costCap: 10_000_000,
        },
      },
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'tron',
  recipient: friend,
  amount: '12.5',
}
