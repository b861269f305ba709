import { addressFromOutputScript } from '#coins/bitcoin/address/currency-codec.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { hashOf } from '../../services/hash.ts'
import { findChain as findBitcoinChain } from '../bitcoin/chain/chains.ts'
import { chainRows, oddTokens } from '../evm/chain/chain-rows.ts'
import { findChain as findEvmChain } from '../evm/chain/find-chain.ts'
import type { Hex } from '../evm/chain/hex.ts'
import { exchange, ledger } from '../xrp.ts'

export type Deposit = { address: string; extraId?: string }

/** A provider's cash desk on one chain. Amounts are in the smallest unit. */
export type ChainDesk = {
  currency: CryptoOrTokenCurrency
  /** Where one customer pays. */
  openDeposit(id: string): Deposit | Promise<Deposit>
  /** What is in a block. */
  countReceived(deposit: Deposit): bigint | Promise<bigint>
  payOut(address: string, amount: bigint): unknown
}

/** One address for all customers, who are told apart by their tags. */
const xrpDesk: ChainDesk = {
  currency: getCryptoCurrencyById('ripple'),
  openDeposit: id => ({ address: exchange, extraId: String(Number.parseInt(toHash(id, 7), 16)) }),
  countReceived({ extraId }) {
    ledger.keepTime()
    return ledger
      .listEntries(exchange)
      .map(({ transaction: { payment, result } }) =>
        payment.Destination === exchange &&
        String(payment.DestinationTag) === extraId &&
        result === 'tesSUCCESS'
          ? BigInt(String(payment.Amount))
          : 0n,
      )
      .reduce(add, 0n)
  },
  payOut: (address, amount) => ledger.pay(address, amount),
}

const bitcoinDesk: ChainDesk = {
  currency: getCryptoCurrencyById('bitcoin'),
  async openDeposit(id) {
    const { rules } = await openBitcoinChain()
    const script = Buffer.from(`0014${toHash(id, 40)}`, 'hex') // native segwit
    return { address: addressFromOutputScript(script, rules.codec) }
  },
  async countReceived({ address }) {
    const chain = await openBitcoinChain()
    const script = Buffer.from(chain.rules.codec.toOutputScript(address))
    return chain
      .listEntries(script)
      .filter(({ block }) => block)
      .flatMap(({ transaction }) => transaction.outs)
      .map(output => (script.equals(output.script) ? output.value : 0n))
      .reduce(add, 0n)
  },
  payOut: async (address, amount) => (await openBitcoinChain()).pay([{ address, amount }]),
}

const ethereumDesk: ChainDesk = {
  currency: getCryptoCurrencyById('ethereum'),
  openDeposit: id => ({ address: `0x${toHash(id, 40)}` }),
  async countReceived({ address }) {
    const chain = await findEvmChain('ethereum')
    await chain.keepTime()
    return (await chain.getAccount(address as Hex)).balance
  },
  payOut: async (to, value) => (await findEvmChain('ethereum')).pay({ to, value }),
}

const tokenDesks = chainRows
  .flatMap(({ tokens }) => tokens)
  .filter(token => !oddTokens.includes(token))
  .map((token): ChainDesk => {
    const { parentCurrencyId, contractAddress } = token
    return {
      ...ethereumDesk,
      currency: token,
      async countReceived({ address }) {
        const chain = await findEvmChain(parentCurrencyId)
        await chain.keepTime()
        return chain.countTokens(contractAddress, address)
      },
      payOut: async (to, amount) =>
        (await findEvmChain(parentCurrencyId)).payToken(contractAddress, to, amount),
    }
  })

const desks = new Map(
  [xrpDesk, bitcoinDesk, ethereumDesk, ...tokenDesks].map(desk => [desk.currency.id, desk]),
)
export const findDesk = (currencyId: string) => desks.get(currencyId)
export const listDesks = () => [...desks.values()]

async function openBitcoinChain() {
  const chain = await findBitcoinChain('bitcoin')
  if (!chain) throw new Error('The sandbox has no Bitcoin')
  return chain
}

const add = (one: bigint, other: bigint) => one + other
const toHash = (id: string, digits: number) => hashOf(`deposit ${id}`).slice(0, digits)
