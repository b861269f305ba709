import { readTokenCall } from '#core/encoding/contract-call.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import { safeEip55 } from '../address.ts'
import { hasCalldata } from '../calldata.ts'
import { DEPOSIT_CHAINS } from '../chain-ids.ts'
import type { EvmCurrencyConfig, Logger } from '../config.ts'
import { countsStakes } from '../staking/contracts/staking-config.ts'
import { detectStakingOperationType } from '../staking/contracts/staking-history.ts'
import type { HistoryPage } from './explorer-api.ts'

export type TokenMovement = {
  contract: string
  from: string
  to: string
  amount: bigint
  /** Of a token that is unlike the others of its contract. */
  tokenId?: string
  standard: 'erc20' | 'erc721' | 'erc1155'
}

/** One transaction as far as an address has to do with it, from whichever explorer. */
export type HistoryTransaction = {
  hash: string
  block: { height: number; hash: string; time: Date }
  /** What was sent. Some explorers tell it only when the address is one of the two ends. */
  call?: {
    from: string
    /** Missing where a contract was created. */
    to?: string | null
    value: bigint
    nonce: number
    input?: string | null
    fees: bigint
    /** Its gas cost nothing. */
    isFree?: boolean
    hasFailed: boolean
  }
  tokens: TokenMovement[]
  /** Coins that contracts moved. */
  innerPayments: { from: string; to: string; value: bigint }[]
}

type Owner = {
  address: string
  config: Pick<EvmCurrencyConfig, 'chainId' | 'cosmosApiUri' | 'nativeContracts'>
  logger: Logger
}
type Movement = Pick<ChainOperation, 'type' | 'value' | 'senders' | 'recipients'> &
  Partial<Pick<ChainOperation, 'asset' | 'details'>>

/** Everything that the transactions did with the address, in their order. */
export function toHistoryPage(
  transactions: HistoryTransaction[],
  owner: Owner,
  nextPagingToken = '',
): HistoryPage {
  const natives = new Set(owner.config.nativeContracts?.map(contract => contract.toLowerCase()))
  const page: HistoryPage = {
    lastCoinOperations: [],
    lastTokenOperations: [],
    lastNftOperations: [],
    lastInternalOperations: [],
    nextPagingToken,
  }
  for (const transaction of transactions) {
    const tokens = [...transaction.tokens, ...readWrapping(transaction)]
    const add = (list: ChainOperation[], kind: string, movements: Movement[]) => {
      for (const [index, movement] of movements.entries())
        list.push(toChainOperation(transaction, owner, `${kind}-${index}`, movement))
    }
    const coins = tokens.filter(one => one.standard === 'erc20')
    const own = coins.filter(({ contract }) => !natives.has(contract.toLowerCase()))
    const unlike = tokens.filter(one => one.standard !== 'erc20')
    const describe = (token: TokenMovement) => describeToken(token, transaction, owner)
    add(page.lastCoinOperations, 'coin', describeCall(transaction, owner))
    add(page.lastTokenOperations, 'token', own.flatMap(describe))
    add(page.lastNftOperations, 'nft', unlike.flatMap(describe))
    add(page.lastInternalOperations, 'internal', describeInnerPayments(transaction, owner))
  }
  return page
}

const WRAP = /^0xd0e30db0/i
const UNWRAP = /^0x2e1a7d4d([0-9a-f]{64})/i

/**
 * The tokens that stand for coins, such as WETH, do not list it as a transfer when they are made of
 * coins or become coins again.
 */
function readWrapping({ call, tokens }: HistoryTransaction): TokenMovement[] {
  const { from, to: contract, value = 0n, input, hasFailed } = call ?? {}
  if (!from || !contract || !input || hasFailed) return []
  const [, unwrapped] = UNWRAP.exec(input) ?? []
  const amount = unwrapped ? BigInt(`0x${unwrapped}`) : WRAP.test(input) ? value : 0n
  const isListed = tokens.some(token => token.contract.toLowerCase() === contract.toLowerCase())
  if (amount === 0n || isListed) return []
  const ends = unwrapped ? { from, to: contract } : { from: contract, to: from }
  return [{ contract, ...ends, amount, standard: 'erc20' }]
}

function describeCall({ call }: HistoryTransaction, owner: Owner): Movement[] {
  if (!call) return []
  const { from, to, value, nonce, input, isFree, hasFailed } = call
  const ends = { senders: [from], recipients: to ? [to] : [] }
  const isReceived = isOwn(owner, to) && value > 0n && !hasFailed
  const received = isReceived ? [{ type: 'IN', value, ...ends }] : []
  // The chain has made the coins of a deposit for it: they leave no balance.
  const isDeposit = isFree && DEPOSIT_CHAINS.has(owner.config.chainId)
  if (isDeposit || !isOwn(owner, from)) return received

  const called = hasCalldata(input) && { contractPayload: shortenCalldata(input) }
  const details = { sequence: nonce, ...called }
  const fee = { type: 'FEES', value: 0n, ...ends, details }
  if (hasFailed) return [fee]
  const staking = findStakingType(owner, call)
  if (staking) {
    // A stake that counts in the balance has cost its fee.
    const isKept = value > 0n && countsStakes(owner.config)
    const stake = {
      type: staking,
      value: isKept ? 0n : value,
      ...ends,
      details: {
        ...details,
        contractPayload: input,
        ...(isKept && { stakedAmount: String(value) }),
      },
    }
    // What a reward is worth stands elsewhere; the call that claimed it only cost its fee.
    return staking === 'REWARD' ? [stake, fee] : [stake]
  }
  return [value > 0n ? { type: 'OUT', value, ...ends, details } : fee, ...received]
}

function findStakingType(
  { config }: Owner,
  { to, input, value }: NonNullable<HistoryTransaction['call']>,
): OperationType | undefined {
  const selector = input?.slice(0, 10) ?? ''
  const type = detectStakingOperationType(config.chainId, to ?? '', selector)
  // Contracts that only count votes have a function of the same name.
  return type === 'DELEGATE' && value === 0n ? undefined : type
}

function describeToken(
  { contract, from, to, amount, tokenId, standard }: TokenMovement,
  { call }: HistoryTransaction,
  owner: Owner,
): Movement[] {
  const isCoin = standard === 'erc20'
  const types: OperationType[] = [
    ...(isOwn(owner, from) ? [isCoin ? ('OUT' as const) : ('NFT_OUT' as const)] : []),
    ...(isOwn(owner, to) ? [isCoin ? ('IN' as const) : ('NFT_IN' as const)] : []),
  ]
  return types.map(type => ({
    type,
    value: amount,
    senders: [from],
    recipients: [to],
    asset: { type: standard, assetReference: safeEip55(contract, owner.logger) },
    details: {
      talisoOpType: type,
      // Nobody else's transaction may seem to be the account's own.
      parentSenders: call ? [safeEip55(call.from, owner.logger)] : [],
      parentRecipients: call?.to ? [safeEip55(call.to, owner.logger)] : [],
      ...(tokenId !== undefined && { tokenId }),
    },
  }))
}

function describeInnerPayments(
  { call, innerPayments }: HistoryTransaction,
  owner: Owner,
): Movement[] {
  if (call?.hasFailed) return []
  // What comes back from a stake was in the balance all the time.
  const isWithdrawal = call && findStakingType(owner, call) === 'WITHDRAW_UNBONDED'
  if (isWithdrawal && countsStakes(owner.config)) return []
  return innerPayments.flatMap(({ from, to, value }) => {
    if (value === 0n) return []
    const common = { value, senders: [from], recipients: [to], details: { internal: true } }
    return [
      ...(isOwn(owner, from) ? [{ type: 'OUT', ...common }] : []),
      ...(isOwn(owner, to) ? [{ type: 'IN', ...common }] : []),
    ]
  })
}

function isOwn({ address }: Owner, end: string | null | undefined): boolean {
  return end?.toLowerCase() === address.toLowerCase()
}

function toChainOperation(
  { hash, block, call }: HistoryTransaction,
  { logger }: Owner,
  place: string,
  { senders, recipients, asset = { type: 'native' }, ...movement }: Movement,
): ChainOperation {
  const write = (address: string) => safeEip55(address, logger)
  return {
    id: `${hash}-${place}`,
    ...movement,
    asset,
    senders: senders.map(write),
    recipients: recipients.map(write),
    tx: {
      hash,
      block,
      date: block.time,
      fees: call?.fees ?? 0n,
      ...(call && { feesPayer: write(call.from) }),
      failed: call?.hasFailed ?? false,
    },
  }
}

/** A token's call says whom it serves. Of others, the name of the function is enough. */
const shortenCalldata = (input: string): string =>
  input.slice(0, readTokenCall(input) ? TOKEN_CALL_LENGTH : 10)

const TOKEN_CALL_LENGTH = '0x'.length + 2 * (4 + 32 + 32)
