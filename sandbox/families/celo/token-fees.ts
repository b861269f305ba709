import type { TypedTransaction } from '@ethereumjs/tx'
import { createFeeMarket1559Tx } from '@ethereumjs/tx'
import { bytesToHex, concatBytes, createAddressFromString, hexToBytes } from '@ethereumjs/util'
import { keccak256, recoverAddress, toBeHex } from 'ethers'
import { decodeRlp, encodeRlp, toNumber } from '../evm/app/rlp.ts'
import { tokenInterface } from '../evm/chain/contracts.ts'
import type { Hex } from '../evm/chain/hex.ts'
import type { Machine } from '../evm/chain/machine.ts'
import { priceOf } from '../evm/chain/refusals.ts'

export type FeeCurrency = {
  address: string
  token: string
  /** Of the address that stands in for a token with few decimals: its units in one of the token's. */
  scale?: bigint
}
type PaidInToken = TypedTransaction & { feeCurrency: string }

const TOKEN_FEE = 0x7b
const FEE_HANDLER: Hex = '0xcd437749e43a154c07f3553504c68fbfd56b8778'

/** Lets the gas be paid in tokens. One of each is worth a coin here. */
export function withTokenFees(machine: Machine, currencies: FeeCurrency[]): Machine {
  return {
    ...machine,
    parse: bytes => (bytes[0] === TOKEN_FEE ? parse(machine, bytes) : machine.parse(bytes)),

    async run(transaction, block, skipBalance) {
      if (!isPaidInToken(transaction)) return machine.run(transaction, block, skipBalance)
      const currency = currencies.find(({ address }) => isSame(address, transaction.feeCurrency))
      if (!currency) throw new Error('unregistered fee-currency address')
      const { cap, tip } = priceOf(transaction)
      const baseFee = block.header.baseFeePerGas ?? 0n
      const price = cap - baseFee < tip ? cap : baseFee + tip
      const sender: Hex = transaction.getSenderAddress().toString()
      const toTokens = (gas: bigint, scale = currency.scale ?? 1n) => (gas + scale - 1n) / scale
      const pay = (from: Hex, to: Hex, amount: bigint) =>
        machine.act(
          from,
          currency.token as Hex,
          tokenInterface.encodeFunctionData('transfer', [to, amount]) as Hex,
        )

      // The machine takes coins for the gas: they are lent.
      const most = transaction.gasLimit * cap
      const logs = await pay(sender, FEE_HANDLER, toTokens(most))
      await machine.addBalance(sender, most)
      const outcome = await machine.run(transaction, block, skipBalance)
      const cost = outcome.gasUsed * price
      await machine.addBalance(sender, cost - most)
      await pay(FEE_HANDLER, sender, toTokens(most) - toTokens(cost))
      const data = toBeHex(toTokens(cost), 32) as Hex
      return { ...outcome, logs: [...outcome.logs, ...logs.map(log => ({ ...log, data }))] }
    },
  }
}

function isPaidInToken(transaction: TypedTransaction): transaction is PaidInToken {
  return 'feeCurrency' in transaction
}

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

const fields = [
  'chainId',
  'nonce',
  'maxPriorityFeePerGas',
  'maxFeePerGas',
  'gasLimit',
  'to',
  'value',
  'data',
  'accessList',
  'feeCurrency',
]

/** For the machine it is one whose gas is paid in coins, but another hash was signed. */
function parse({ common }: Machine, bytes: Uint8Array): TypedTransaction {
  const items = decodeRlp(bytes.slice(1)) as Uint8Array[]
  const [v, r, s] = items.slice(fields.length)
  if (!v || !r || !s) throw new Error('the signature is missing')
  const signed = concatBytes(bytes.slice(0, 1), encodeRlp(items.slice(0, fields.length)))
  const from = recoverAddress(keccak256(bytesToHex(signed)), {
    r: toBeHex(toNumber(r), 32),
    s: toBeHex(toNumber(s), 32),
    yParity: Number(toNumber(v)) as 0 | 1,
  })
  const { feeCurrency, accessList, ...data } = Object.fromEntries(
    fields.map((name, index) => [name, items[index] ?? new Uint8Array()]),
  )
  const transaction = createFeeMarket1559Tx(data, { common, freeze: false })
  const sender = createAddressFromString(from)
  const toJSON = transaction.toJSON.bind(transaction)
  const currency = { feeCurrency: bytesToHex(feeCurrency ?? new Uint8Array()) }
  return Object.assign(transaction, {
    ...currency,
    getSenderAddress: () => sender,
    verifySignature: () => true,
    isSigned: () => true,
    hash: () => hexToBytes(keccak256(bytesToHex(bytes)) as Hex),
    serialize: () => bytes,
    toJSON: () => ({ ...toJSON(), type: bytesToHex(Uint8Array.of(TOKEN_FEE)), ...currency }),
  })
}
