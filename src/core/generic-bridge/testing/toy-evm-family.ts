import { computeAddress, HDNodeWallet, Interface, keccak256, Signature, Transaction } from 'ethers'
import {
  fromTransactionCommonRaw,
  fromTransactionStatusRaw,
  toTransactionCommonRaw,
  toTransactionStatusRaw,
} from '#core/bridge-builders/transaction-record.ts'
import type {
  Balance,
  ChainOperation,
  CoinApi,
  GenericBridgeHooks,
  Intent,
} from '#core/model/coin-api.ts'
import type { CoinModuleDescriptor, GenericSigner } from '#core/model/coin-module-descriptor.ts'
import type { OperationType } from '#core/model/operation.ts'
import { createBaseCoinApi } from '../coin-api-defaults.ts'
import { checkIntent, findRecipientError } from '../intent-status.ts'

// A whole family for tests: a node in memory that checks what it is sent, and a device with a seed.

const SEED = 'test test test test test test test test test test test junk'
const GAS_PRICE = 10n
const erc20 = new Interface(['function transfer(address to, uint256 amount)'])
export const TOKEN_CONTRACT = '0x00000000000000000000000000000000000000AA'
/** Locks coins of the sender, and lets them go again. */
const STAKING_CONTRACT = '0x0000000000000000000000000000000000000099'
const actions = new Interface([
  'function bond(uint256 amount)',
  'function unbond(uint256 amount)',
  'function associate()',
])
const operationTypes: Record<string, OperationType> = {
  bond: 'BOND',
  unbond: 'UNBOND',
  associate: 'ASSOCIATE_TOKEN',
}

export class ToyNode {
  coins = new Map<string, bigint>()
  tokens = new Map<string, bigint>()
  /** They are among the coins. */
  stakes = new Map<string, bigint>()
  nonces = new Map<string, number>()
  history: ChainOperation[] = []
  height = 500
  private waiting: Transaction[] = []

  accept(serialized: string): string {
    const transaction = Transaction.from(serialized)
    if (!transaction.from || !transaction.hash) throw new Error('The transaction is not signed')
    const isReplaced = ({ from, nonce }: Transaction) =>
      from === transaction.from && nonce === transaction.nonce
    this.waiting = [...this.waiting.filter(one => !isReplaced(one)), transaction]
    return transaction.hash
  }

  mine(): void {
    this.height += 1
    for (const transaction of this.waiting.splice(0)) this.execute(transaction)
  }

  private execute(transaction: Transaction): void {
    const { from, to, value, nonce, gasLimit, gasPrice, data, hash } = transaction
    if (!from || !to || !hash || nonce !== (this.nonces.get(from) ?? 0)) {
      throw new Error(`Nonce ${nonce} is not the next one`)
    }
    const fees = gasLimit * (gasPrice ?? 0n)
    move(this.coins, from, to, value, fees)
    this.nonces.set(from, nonce + 1)

    const block = { height: this.height, hash: `block-${this.height}`, time: new Date() }
    const tx = { hash, block, fees, date: block.time, failed: false }
    const record = { id: `${hash}-coin`, type: 'OUT', value, senders: [from], recipients: [to], tx }
    const type = to === STAKING_CONTRACT ? this.act(from, data) : 'OUT'
    const details = { sequence: nonce }
    this.history.push({ ...record, type, asset: { type: 'native' }, details })
    if (data === '0x' || to === STAKING_CONTRACT) return
    const [recipient, amount] = erc20.decodeFunctionData('transfer', data)
    move(this.tokens, from, recipient, amount)
    this.history.push({
      ...record,
      id: `${hash}-token`,
      value: amount,
      recipients: [recipient],
      asset: { type: 'erc20', assetReference: to },
    })
  }

  private act(from: string, data: string): OperationType {
    const call = actions.parseTransaction({ data })
    const staked = this.stakes.get(from) ?? 0n
    const amounts: bigint[] = call?.args.toArray() ?? []
    const sign = call?.name === 'unbond' ? -1n : 1n
    const rest = staked + sign * (amounts[0] ?? 0n)
    if (rest < 0n || rest > (this.coins.get(from) ?? 0n)) throw new Error('Insufficient stake')
    this.stakes.set(from, rest)
    return operationTypes[call?.name ?? ''] ?? 'CONTRACT_CALL'
  }
}

function move(book: Map<string, bigint>, from: string, to: string, value: bigint, fees = 0n) {
  const rest = (book.get(from) ?? 0n) - value - fees
  if (rest < 0n) throw new Error('Insufficient funds')
  book.set(from, rest)
  book.set(to, (book.get(to) ?? 0n) + value)
}

function createApi(node: ToyNode): CoinApi {
  const isToken = ({ asset }: Intent) => asset.type !== 'native'
  const estimateFees = (intent: Intent) => ({
    value: GAS_PRICE * (isToken(intent) ? 50_000n : 21_000n),
  })
  return {
    ...createBaseCoinApi(),
    lastBlock: () => ({ height: node.height, hash: `block-${node.height}`, time: new Date() }),
    getBalance: (_context, address): Balance[] => [
      {
        value: node.coins.get(address) ?? 0n,
        locked: node.stakes.get(address) ?? 0n,
        asset: { type: 'native' },
      },
      ...listStakes(node, address),
      {
        value: node.tokens.get(address) ?? 0n,
        asset: { type: 'erc20', assetReference: TOKEN_CONTRACT },
      },
    ],
    listOperations: (_context, address, { minHeight }) => ({
      items: node.history
        .filter(({ tx }) => tx.block.height >= minHeight)
        .filter(({ senders, recipients }) => [...senders, ...recipients].includes(address))
        .map(item => (item.senders.includes(address) ? item : { ...item, type: 'IN' }))
        .reverse(),
    }),
    // Without the transactions that still wait for a block, as many nodes answer.
    getNextSequence: (_context, address) => BigInt(node.nonces.get(address) ?? 0),
    validateAddress: (_context, address) => /^0x[0-9a-f]{40}$/i.test(address),
    estimateFees: (_context, intent) => estimateFees(intent),
    validateIntent: (_context, intent, balances, { customFees } = {}) =>
      checkIntent(intent, balances, customFees, {
        recipient: intent.type in operationTypes ? undefined : findRecipientError(intent, true),
      }),
    craftTransaction(_context, intent: Intent) {
      if (computeAddress(intent.senderPublicKey ?? '0x') !== intent.sender) {
        throw new Error('The key is not that of the sender')
      }
      const { recipient, amount, sequence, type } = intent
      const call =
        type in operationTypes
          ? {
              to: STAKING_CONTRACT,
              data: actions.encodeFunctionData(type, type === 'associate' ? [] : [amount]),
            }
          : isToken(intent)
            ? {
                to: TOKEN_CONTRACT,
                data: erc20.encodeFunctionData('transfer', [recipient, amount]),
              }
            : { to: recipient, value: amount }
      const gasLimit = estimateFees(intent).value / GAS_PRICE
      const fields = { ...call, gasLimit, gasPrice: GAS_PRICE, chainId: 1, type: 0 }
      return {
        transaction: Transaction.from({ ...fields, nonce: Number(sequence) }).unsignedSerialized,
      }
    },
    combine(_context, unsigned, [signature]) {
      const transaction = Transaction.from(unsigned)
      transaction.signature = Signature.from(signature)
      return transaction.serialized
    },
    broadcast: (_context, signed) => node.accept(signed),
  }
}

function listStakes({ stakes }: ToyNode, address: string): Balance[] {
  const amount = stakes.get(address) ?? 0n
  const asset = { type: 'native' }
  const stake = { uid: address, address, state: 'active', asset, amount, actions: ['unbond'] }
  return amount > 0n ? [{ value: amount, asset, stake }] : []
}

/** `confirm` stands for the user at the device. */
function createSigner(confirm: () => Promise<void>): GenericSigner {
  const walletAt = (path: string) => HDNodeWallet.fromPhrase(SEED, '', `m/${path}`)
  return {
    getAddress: async path => {
      const { address, publicKey } = walletAt(path)
      return { address, publicKey }
    },
    signTransaction: async (path, unsigned) => {
      await confirm()
      return walletAt(path).signingKey.sign(keccak256(unsigned)).serialized
    },
  }
}

export function createToyFamily(
  node: ToyNode,
  confirm: () => Promise<void>,
  hooks: GenericBridgeHooks,
  { family, currencyIds } = { family: 'evm', currencyIds: ['ethereum'] },
): CoinModuleDescriptor {
  const signer = createSigner(confirm)
  return {
    family,
    currencyIds,
    loadTransaction: async () => ({
      toTransactionRaw: ({ mode, ...common }) => ({
        family,
        ...toTransactionCommonRaw(common),
        ...(mode && { mode }),
      }),
      fromTransactionRaw: raw => ({ family, ...fromTransactionCommonRaw(raw) }),
      toTransactionStatusRaw,
      fromTransactionStatusRaw,
      formatTransaction: () => '',
      formatTransactionStatus: () => '',
    }),
    loadSigner: async () => ({
      context: async (_deviceId, job) => job(signer),
      getAddress: async (_deviceId, { path }) => ({ path, ...(await signer.getAddress(path)) }),
      resolver: async (_transport, { path }) => ({ path, ...(await signer.getAddress(path)) }),
    }),
    loadLocalApi: async () => createApi(node),
    loadBridgeApi: async () => hooks,
  }
}
