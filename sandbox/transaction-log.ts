import type { BitcoinAccount } from '#coins/bitcoin/account.ts'
import type { BitcoinAccountRaw } from '#coins/bitcoin/account-raw.ts'
import { listOperations } from '#coins/bitcoin/engine/account-operations.ts'
import { accountRawHooks } from '#coins/bitcoin/engine/stored-wallet-account.ts'
import { createWalletAccount, makeWalletParams } from '#coins/bitcoin/engine/wallet-account.ts'
import { listUnspentOutputs } from '#coins/bitcoin/engine/wallet-transactions.ts'
import type { ExplorerBlock, ExplorerTransaction } from '#coins/bitcoin/node/explorer-protocol.ts'
import { toOperationRaw } from '#core/accounts/stored-form/operation-raw.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import { hashOf } from './services/hash.ts'

export type OwnAddresses = [receive: string[], change: string[]]

type Payment = { hash: string; value: bigint; other: string; block: ExplorerBlock }
type Coin = { output_hash: string; output_index: number; address: string; value: bigint }

/** What an explorer would tell of an account's payments, each with a coin or more of its own. */
export class TransactionLog {
  readonly #addresses: OwnAddresses
  readonly #transactions: ExplorerTransaction[] = []
  #coins: Coin[] = []

  constructor(addresses: OwnAddresses) {
    this.#addresses = addresses
  }

  receive({ hash, value, other, block }: Payment): void {
    const source = { output_hash: hashOf(hash), output_index: 0, address: other, value }
    this.#add(hash, block, [source], [[this.#own(0), value]], 0n)
  }

  spend({ hash, value, other, block }: Payment, fee: bigint): void {
    let sum = 0n
    const count = this.#coins.findIndex(coin => {
      sum += coin.value
      return sum >= value + fee
    })
    const inputs = this.#coins.splice(0, count + 1)
    const change = sum - value - fee
    const rest: [string, bigint][] = change > 0n ? [[this.#own(1), change]] : []
    this.#add(hash, block, inputs, [[other, value], ...rest], fee)
  }

  /** The account as a sync leaves it. */
  addTo(account: AccountRaw): BitcoinAccountRaw {
    const { currencyId, derivationMode, index, xpub = '', blockHeight } = account
    const params = makeWalletParams(getCryptoCurrencyById(currencyId), derivationMode, index)
    const { xpub: engine } = createWalletAccount(params, xpub)
    const readHistory = (address: string) => ({
      address,
      confirmed: this.#transactions.flatMap(({ block, ...rest }) =>
        block && [...rest.inputs, ...rest.outputs].some(end => end.address === address)
          ? { block, ...rest }
          : [],
      ),
      pending: [],
    })
    const [receive, change] = this.#addresses
    const synced = {
      ...engine,
      currentBlockHeight: blockHeight,
      freshAddress: account.freshAddress,
      freshAddressIndex: receive.indexOf(account.freshAddress),
      branches: [receive.map(readHistory), change.map(readHistory)] as const,
    }
    const walletAccount = { params, xpub: synced }
    const bitcoinResources = { utxos: listUnspentOutputs(synced), walletAccount }
    const operations = listOperations(synced, account.id)
    const raw = { ...account, operations: operations.map(one => toOperationRaw(one, {})) }
    accountRawHooks.assignToAccountRaw({ bitcoinResources } as object as BitcoinAccount, raw)
    return raw
  }

  /** Never the first, which is left for the next payment. */
  #own(branch: 0 | 1): string {
    const [, ...used] = this.#addresses[branch]
    return used[this.#transactions.length % used.length] ?? ''
  }

  #add(
    id: string,
    block: ExplorerBlock,
    inputs: Coin[],
    outputs: [address: string, value: bigint][],
    fee: bigint,
  ): void {
    const own = new Set(this.#addresses.flat())
    for (const [output_index, [address, value]] of outputs.entries())
      if (own.has(address)) this.#coins.push({ output_hash: id, output_index, address, value })
    this.#transactions.push({
      id,
      received_at: block.time,
      fees: String(fee),
      inputs: inputs.map(input => ({ ...input, value: String(input.value) })),
      outputs: outputs.map(([address, value], output_index) => ({
        output_index,
        address,
        value: String(value),
      })),
      block,
    })
  }
}
