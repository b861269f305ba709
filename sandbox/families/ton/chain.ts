import { Address, type Cell, loadMessage, toNano } from '@ton/core'
import {
  Blockchain,
  type BlockchainTransaction,
  createShardAccount,
  type SendMessageResult,
  SmartContract,
} from '@ton/sandbox'
import { describeJettonWallet, readJettonWallet, writeJettonTransfer } from './jettons.ts'
import { usdt } from './tokens.ts'

export type TonEntry = {
  transaction: BlockchainTransaction
  address: Address
  /** The hash of the transaction that began it all. */
  trace: Buffer
}

const DAY = 24 * 60 * 60
const seconds = () => Math.floor(Date.now() / 1000)
/** The same at each start, and so the hashes: a wallet that knows the first payments would list them twice. */
const GENESIS = Date.UTC(2026, 5, 1) / 1000

/** The chain's real virtual machine, whose contracts run as soon as a message comes. */
export async function startTonChain(owners: Address[]) {
  const machine = await Blockchain.create()
  machine.now = GENESIS
  const entries: TonEntry[] = []
  const record = ({ transactions }: SendMessageResult): void => {
    const trace = transactions[0]?.hash() ?? Buffer.alloc(32)
    for (const transaction of transactions) {
      const address = new Address(0, addressHash(transaction.address))
      entries.unshift({ transaction, address, trace })
    }
  }

  const bank = await machine.treasury('bank')
  const master = Address.parse(usdt.contractAddress)
  const vault = describeJettonWallet(bank.address, master, 10n ** 15n)
  await machine.setShardAccount(vault.address, createShardAccount({ ...vault, balance: toNano(1) }))

  const chain = {
    /** Newest first. */
    entries,
    async pay(to: Address, amount: string): Promise<void> {
      record(await bank.send({ to, value: toNano(amount), bounce: false }))
    },
    async payJettons(to: Address, amount: bigint): Promise<void> {
      const body = writeJettonTransfer(amount, to, bank.address)
      record(await bank.send({ to: vault.address, value: toNano('0.1'), body }))
    },
    /** Fails when the receiving contract does not accept the message. */
    async submit(message: Cell): Promise<void> {
      record(await machine.sendMessage(loadMessage(message.beginParse())))
    },

    getContract: (address: Address) => machine.getContract(address),
    async getJettons(owner: Address) {
      const { address } = describeJettonWallet(owner, master)
      const { accountState } = await machine.getContract(address)
      const data = accountState?.type === 'active' ? accountState.state.data : undefined
      return data ? [{ address, ...readJettonWallet(data) }] : []
    },

    /** What the message would cost, also when the account cannot pay it. */
    async tryMessage(message: Cell, address: Address): Promise<BlockchainTransaction> {
      const copy = SmartContract.empty(machine, address)
      copy.loadFrom((await machine.getContract(address)).snapshot())
      copy.balance = 10n ** 18n
      // The longer it waits, the more its storage costs.
      const now = (machine.now ?? 0) + 600
      const params = { now, ignoreChksig: true }
      const transaction = await copy.receiveMessage(loadMessage(message.beginParse()), params)
      return transaction as BlockchainTransaction
    },

    /** Before each answer. Time never goes back here, whatever tests do with their clock. */
    keepTime: (): number => {
      machine.now = Math.max(machine.now ?? 0, seconds())
      return machine.now
    },
  }

  const [first, second] = owners as [Address, Address]
  await chain.pay(first, '120')
  machine.now += 13 * DAY
  await chain.pay(first, '42.5')
  await chain.pay(second, '7')
  machine.now += 6 * DAY
  await chain.payJettons(first, 250_000_000n)
  return chain
}

export type TonChain = Awaited<ReturnType<typeof startTonChain>>

const addressHash = (address: bigint): Buffer =>
  Buffer.from(address.toString(16).padStart(64, '0'), 'hex')
