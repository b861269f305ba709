import { FeeNotLoaded, TransactionExpired } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { checkChainTime } from '#core/generic-bridge/chain-time.ts'
import { createBaseCoinApi, withoutOptions } from '#core/generic-bridge/coin-api-defaults.ts'
import { checkIntent, findRecipientError, readFunds } from '#core/generic-bridge/intent-status.ts'
import type {
  Balance,
  CoinApi,
  CoinApiContext,
  Crafted,
  Fees,
  Intent,
  IntentStatus,
} from '#core/model/coin-api.ts'
import { NodeRefusal } from '#core/network/json-rpc.ts'
import { IconStakingFundsWarning } from './errors.ts'
import { listOperations } from './history.ts'
import { askNode, fetchFunds, fetchLastBlock, fetchStepCosts } from './node/ask-node.ts'
import { addSignature, hashSigned, writeTransfer } from './transaction/encode-transaction.ts'

export const iconApi: CoinApi = {
  ...createBaseCoinApi(),
  lastBlock: fetchLastBlock,
  getBalance: withoutOptions(async (context, address) => {
    const { free, staked } = await fetchFunds(context, address)
    return [{ value: free + staked, asset: { type: 'native' }, locked: staked }]
  }),
  listOperations,
  validateAddress: (_context, address) => isIconAddress(address),
  async estimateFees(context) {
    const { steps, price } = await fetchStepCosts(context)
    return { value: steps * price, parameters: { stepLimit: steps } }
  },
  validateIntent,
  craftTransaction,
  combine: (_context, unsigned, signatures) => addSignature(unsigned, signatures),
  broadcast,
  hashOf: (_context, signed) => hashSigned(signed),
  hasTransaction,
}

/** Contracts begin with "cx". */
const isIconAddress = (text: string) => /^hx[0-9a-f]{40}$/.test(text)

/** A tenth of an ICX pays for some eighty transactions. */
const ENOUGH_FOR_FEES = 10n ** 17n

function validateIntent(
  _context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const status = checkIntent(intent, balances, customFees, {
    recipient: findRecipientError(intent, isIconAddress(intent.recipient)),
  })
  const { locked = 0n } = balances[0] ?? {}
  const left = readFunds(intent, balances).held - status.totalSpent
  if (status.errors.amount || locked === 0n || left >= ENOUGH_FOR_FEES) return status
  return { ...status, warnings: { ...status.warnings, amount: new IconStakingFundsWarning() } }
}

async function craftTransaction(
  context: CoinApiContext,
  { sender, recipient, amount }: Intent,
  { customFees }: { customFees?: Fees } = {},
): Promise<Crafted> {
  const { stepLimit } = (customFees?.parameters ?? {}) as { stepLimit?: bigint }
  if (!stepLimit) throw new FeeNotLoaded()
  const { time } = await fetchLastBlock(context)
  checkChainTime(time)
  // The network's time: the user's clock may be wrong. Equal payments of one block differ in the rest.
  const microseconds = time.getTime() * 1000 + Math.floor(Math.random() * 1e6)
  const toHex = (number: bigint | number) => `0x${number.toString(16)}`
  const transaction = writeTransfer({
    from: sender,
    to: recipient,
    value: toHex(amount),
    stepLimit: toHex(stepLimit),
    nid: '0x1',
    nonce: '0x0',
    timestamp: toHex(microseconds),
    version: '0x3',
  })
  return { transaction }
}

async function broadcast(context: CoinApiContext, signed: string): Promise<string> {
  try {
    return await askNode<string>(context, 'icx_sendTransaction', JSON.parse(signed))
  } catch (error) {
    // Nodes take a transaction within five minutes.
    const isExpired = isErrorNamed(error, 'NodeRefusal') && /expired/i.test(error.message)
    throw isExpired ? new TransactionExpired(error.message) : error
  }
}

const codes = { waiting: -31002, executing: -31003, unknown: -31004 }

async function hasTransaction(context: CoinApiContext, txHash: string): Promise<boolean> {
  try {
    await askNode(context, 'icx_getTransactionResult', { txHash })
    return true
  } catch (error) {
    const code = error instanceof NodeRefusal ? error.code : undefined
    if (code === codes.unknown) return false
    if (code === codes.waiting || code === codes.executing) return true
    throw error
  }
}
