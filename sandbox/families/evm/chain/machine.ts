import { type Block, createBlock } from '@ethereumjs/block'
import { createCustomCommon, Hardfork, Mainnet } from '@ethereumjs/common'
import {
  createFeeMarket1559Tx,
  createTx,
  createTxFromRLP,
  type FeeMarketEIP1559TxData,
  type TypedTransaction,
} from '@ethereumjs/tx'
import {
  Account,
  type Address,
  bytesToHex,
  createAddressFromString,
  createZeroAddress,
  hexToBytes,
} from '@ethereumjs/util'
import { createVM, runTx } from '@ethereumjs/vm'
import type { Hex } from './hex.ts'
import { type InnerCall, watchCalls } from './inner-calls.ts'

export type Log = { address: Hex; topics: Hex[]; data: Hex }

export type Outcome = {
  failed: boolean
  /** What the code gave back, or why it gave up. */
  output: Hex
  error?: string
  gasUsed: bigint
  /** Given back at the end, but needed on the way. */
  gasRefund: bigint
  logs: Log[]
  createdAddress?: Hex
  /** The first one is the transaction itself. */
  calls: InnerCall[]
}

export type Call = { from?: Hex; to?: Hex; data?: Hex; value?: bigint; gas?: bigint }
export type Machine = Awaited<ReturnType<typeof createMachine>>

export const BLOCK_GAS_LIMIT = 30_000_000n

/** An EVM with its state: the code that runs here is not ours. Works on one thing at a time. */
export async function createMachine(chainId: number) {
  const common = createCustomCommon({ chainId }, Mainnet, { hardfork: Hardfork.Prague })
  const vm = await createVM({ common })
  const { stateManager } = vm
  const takeCalls = watchCalls(vm.evm)
  let queue: Promise<unknown> = Promise.resolve()

  const alone = <Result>(work: () => Promise<Result>): Promise<Result> => {
    const result = queue.then(work)
    queue = result.catch(() => {})
    return result
  }

  const run = async (tx: TypedTransaction, block: Block, skipBalance = false): Promise<Outcome> => {
    takeCalls()
    const skipNonce = skipBalance
    const result = await runTx(vm, { tx, block, skipBalance, skipNonce })
    const { exceptionError, returnValue } = result.execResult
    return {
      failed: exceptionError !== undefined,
      output: bytesToHex(returnValue),
      error: exceptionError?.error,
      gasUsed: result.totalGasSpent,
      gasRefund: result.gasRefund,
      logs: result.receipt.logs.map(readLog),
      createdAddress: result.createdAddress?.toString(),
      calls: takeCalls(),
    }
  }

  /** As if a transaction of this sender had come, whoever asks. */
  const pretend = ({ from, to, data, value, gas = BLOCK_GAS_LIMIT }: Call, block: Block) => {
    const gasPrice = block.header.baseFeePerGas ?? 0n
    const tx = createTx({ to, data, value, gasLimit: gas, gasPrice }, { common, freeze: false })
    const sender = from ? createAddressFromString(from) : createZeroAddress()
    tx.getSenderAddress = () => sender
    return run(tx, block, true)
  }

  return {
    common,
    alone,
    run,
    pretend,
    sign: (key: Uint8Array, transaction: FeeMarketEIP1559TxData): Hex =>
      bytesToHex(createFeeMarket1559Tx(transaction, { common }).sign(key).serialize()),
    parse: (transaction: Uint8Array) => createTxFromRLP(transaction, { common }),

    createBlock: (header: { number: number; timestamp: number; baseFeePerGas: bigint }) =>
      createBlock(
        { header: { ...header, gasLimit: BLOCK_GAS_LIMIT } },
        { common, skipConsensusFormatValidation: true },
      ),

    getRoot: () => stateManager.getStateRoot(),
    setRoot: (root: Uint8Array) => stateManager.setStateRoot(root),
    getAccount: async (address: Hex): Promise<Account> =>
      (await stateManager.getAccount(createAddressFromString(address))) ?? new Account(),
    getCode: (address: Hex) => stateManager.getCode(createAddressFromString(address)),

    async addBalance(address: Hex, amount: bigint): Promise<void> {
      const owner = createAddressFromString(address)
      const account = (await stateManager.getAccount(owner)) ?? new Account()
      account.balance += amount
      await stateManager.putAccount(owner, account)
    },

    /** What the chain itself does in somebody's name, without a transaction. */
    async act(from: Hex, to: Hex, data: Hex): Promise<Log[]> {
      const [caller, callee] = [from, to].map(createAddressFromString)
      const { execResult } = await vm.evm.runCall({
        caller,
        to: callee,
        data: hexToBytes(data),
        gasLimit: BLOCK_GAS_LIMIT,
        // The first call of all would count as a transaction of the caller.
        depth: 1,
      })
      if (execResult.exceptionError) throw new Error(execResult.exceptionError.error)
      return (execResult.logs ?? []).map(readLog)
    },

    /** A contract at an address of our choice; its own constructor fills its storage. */
    async place(address: Hex, creator: Address, firstCode: Hex): Promise<void> {
      const to = createAddressFromString(address)
      await stateManager.putCode(to, hexToBytes(firstCode))
      const { execResult } = await vm.evm.runCall({
        to,
        caller: creator,
        gasLimit: BLOCK_GAS_LIMIT,
      })
      if (execResult.exceptionError) throw new Error(execResult.exceptionError.error)
      await stateManager.putCode(to, execResult.returnValue)
    },
  }
}

function readLog([address, topics, data]: [Uint8Array, Uint8Array[], Uint8Array]): Log {
  return {
    address: bytesToHex(address),
    topics: topics.map(topic => bytesToHex(topic)),
    data: bytesToHex(data),
  }
}
