import { createAddressFromString, hexToBytes } from '@ethereumjs/util'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { addressOf } from '../../../device/ethereum-address.ts'
import { secp256k1Key } from '../../../device/test-keys.ts'
import { hashOf } from '../../../services/hash.ts'
import { type Chain, createChain } from './chain.ts'
import { type ChainRow, oddTokens } from './chain-rows.ts'
import {
  monadStaking,
  multicall,
  type PlacedContract,
  placeDataFee,
  placeToken,
  placeWrappedCoin,
  tokenInterface,
} from './contracts.ts'
import type { Hex } from './hex.ts'
import { createMachine, type Machine } from './machine.ts'

export type Payment = { to: string; value?: bigint; data?: string }

export type OpenedChain = Chain & {
  row: ChainRow
  contracts: PlacedContract[]
  /** From somebody else; it waits for the next block. */
  pay(payment: Payment): Promise<Hex>
  payToken(token: string, to: string, amount: bigint): Promise<Hex>
  countTokens(token: string, owner: string): Promise<bigint>
}

const COIN = 10n ** 18n
const MOST = 2n ** 256n - 1n
const DAY = 86_400_000

const faucetKey = hexToBytes(`0x${hashOf('the faucet of the EVM chains')}`)
const faucet = addressAt(secp256k1.getPublicKey(faucetKey))

export type ChainChanges = {
  contracts?: PlacedContract[]
  /** For transactions that only this chain knows. */
  adapt?(machine: Machine): Machine
}

export async function openChain(
  row: ChainRow,
  { contracts: ownContracts = [], adapt = machine => machine }: ChainChanges = {},
): Promise<OpenedChain> {
  // The first account of the test phrase has what people have, the second one what they wonder at.
  const [owner, secondOwner] = [ownAddress(row, 0), ownAddress(row, 1)]
  const machine = adapt(await createMachine(row.chainId))
  const contracts = [...listContracts(row), ...ownContracts]
  await machine.addBalance(faucet, COIN * 10n ** 9n)
  if (row.hasStaking) await machine.addBalance(monadStaking.address, COIN * 10n ** 6n)
  for (const { address, code } of contracts)
    await machine.place(address, createAddressFromString(faucet), code)

  const chain = createChain(machine, row)
  const pay = async ({ to, value = 0n, data = '0x' }: Payment): Promise<Hex> =>
    chain.send(
      machine.sign(faucetKey, {
        nonce: await chain.getNextNonce(faucet),
        to: to as Hex,
        value,
        data: data as Hex,
        gasLimit: 200_000n,
        maxPriorityFeePerGas: 1n,
        maxFeePerGas: chain.getBaseFee() * 2n,
      }),
    )
  const payToken = (token: string, to: string, amount: bigint) =>
    pay({ to: token, data: tokenInterface.encodeFunctionData('transfer', [to, amount]) })
  const countTokens = async (token: string, owner: string): Promise<bigint> => {
    const data = tokenInterface.encodeFunctionData('balanceOf', [owner]) as Hex
    return BigInt((await chain.call({ to: token as Hex, data })).output)
  }

  const start = Date.now() - 30 * DAY
  await chain.mine(start)
  await pay({ to: owner, value: 2n * COIN })
  await chain.mine(start + DAY)
  await pay({ to: owner, value: COIN / 2n })
  await pay({ to: secondOwner, value: COIN / 20n })
  for (const { contractAddress, units } of row.tokens.filter(token => !oddTokens.includes(token)))
    await payToken(contractAddress, owner, 250n * 10n ** BigInt(units[0]?.magnitude ?? 0))
  await chain.mine(start + 2 * DAY)
  for (const { contractAddress } of row.tokens.filter(token => oddTokens.includes(token)))
    await payToken(contractAddress, secondOwner, MOST)
  await chain.mine(start + 3 * DAY)

  return { ...chain, row, contracts, pay, payToken, countTokens }
}

function listContracts({ tokens, wrappedCoin, dataFeePerByte, hasStaking }: ChainRow) {
  const { address, name, symbol } = wrappedCoin
  return [
    multicall,
    placeWrappedCoin(address, name, symbol),
    ...tokens.map(({ contractAddress, name, ticker: symbol, units }) =>
      placeToken(contractAddress, {
        name,
        symbol,
        decimals: units[0]?.magnitude ?? 0,
        supply: MOST,
      }),
    ),
    ...(dataFeePerByte ? [placeDataFee(dataFeePerByte)] : []),
    ...(hasStaking ? [monadStaking] : []),
  ]
}

function ownAddress({ pathOf = ethereumPathOf }: ChainRow, account: number): Hex {
  return addressAt(secp256k1Key(pathOf(account)).node.publicKey ?? new Uint8Array())
}

export const HARDENED = 0x80000000

const ethereumPathOf = (account: number) => [
  ...[44, 60, account].map(level => level + HARDENED),
  0,
  0,
]

function addressAt(publicKey: Uint8Array): Hex {
  return `0x${addressOf(publicKey).toLowerCase()}`
}
