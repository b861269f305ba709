import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js'
import {
  Cl,
  type ClarityValue,
  createMessageSignature,
  deserializeTransaction,
  isSingleSig,
  makeUnsignedContractCall,
  makeUnsignedSTXTokenTransfer,
  type PostCondition,
  type StacksTransactionWire,
} from '@stacks/transactions'
import { takeOnlySignature } from '#core/generic-bridge/coin-api-defaults.ts'
import { type ContractName, splitContractId } from '../address.ts'
import { getStacksNetwork } from '../config.ts'

/** Without a fee or a number, the library asks a node of its own. */
export type Terms = { publicKey: string; fee: bigint; nonce: bigint }

export type CoinTransfer = { recipient: string; amount: bigint; memo?: string | undefined }

export const buildCoinTransfer = (
  { recipient, amount, memo }: CoinTransfer,
  terms: Terms,
): Promise<StacksTransactionWire> =>
  makeUnsignedSTXTokenTransfer({
    ...terms,
    recipient,
    amount,
    ...(memo && { memo }),
    network: getStacksNetwork(),
  })

type ContractCall = ContractName & {
  functionName: string
  functionArgs: ClarityValue[]
  /** Anything else that the call moves makes it fail. */
  postConditions: PostCondition[]
}

const buildCall = (call: ContractCall, terms: Terms): Promise<StacksTransactionWire> =>
  makeUnsignedContractCall({
    ...terms,
    ...call,
    postConditionMode: 'deny',
    network: getStacksNetwork(),
  })

/** Their contracts move less than what was asked for. */
const assetsThatRound: readonly string[] = [
  'SP102V8P0F7JX67ARQ77WEA3D3CFB5XW39REDT0AM.auto-alex-v3::auto-alex-v3',
  'SM26NBC8SFHNW4P1Y4DFH27974P56WN86C92HPEHH.token-lqstx::lqstx',
  'SP673Z4BPB4R73359K9HE55F2X91V5BJTN5SXZ5T.token-liabtc::liabtc',
]

/** `tokenId` is "<contract>::<asset>". */
export function buildTokenTransfer(
  { tokenId, sender, recipient, amount, memo }: CoinTransfer & { tokenId: string; sender: string },
  terms: Terms,
): Promise<StacksTransactionWire> {
  const [contractId, name, ...rest] = tokenId.split('::')
  const [address, contract] = contractId?.split('.') ?? []
  if (!address || !contract || !name || rest.length > 0) {
    throw new Error(`stacks: invalid SIP-010 asset reference "${tokenId}"`)
  }
  const asset = `${address}.${contract}::${name}` as const
  const call: ContractCall = {
    contractAddress: address,
    contractName: contract,
    functionName: 'transfer',
    functionArgs: [
      Cl.uint(amount),
      Cl.standardPrincipal(sender),
      Cl.standardPrincipal(recipient),
      memo ? Cl.some(Cl.buffer(utf8ToBytes(memo))) : Cl.none(),
    ],
    postConditions: [
      {
        type: 'ft-postcondition',
        address: sender,
        condition: assetsThatRound.includes(asset) ? 'lte' : 'eq',
        asset,
        amount,
      },
    ],
  }
  return buildCall(call, terms)
}

export type StakingCall =
  | { mode: 'delegate'; pool: string; amount: bigint; cycles: number; startBurnHeight: number }
  | { mode: 'extend'; pool: string; staked: bigint; cycles: number }
  | { mode: 'undelegate'; pool: string }

export function buildStakingCall(
  staking: StakingCall & { signerCalldata?: string | undefined },
  { poxContractId, sender }: { poxContractId: string; sender: string },
  terms: Terms,
): Promise<StacksTransactionWire> {
  const contract = splitContractId(poxContractId, 'pox contract_id from /v2/pox')
  const { contractAddress, contractName } = splitContractId(staking.pool, 'the pool')
  const pool = Cl.contractPrincipal(contractAddress, contractName)
  const { signerCalldata } = staking
  const calldata = signerCalldata ? Cl.some(Cl.bufferFromHex(signerCalldata)) : Cl.none()
  const limit = { type: 'staking-postcondition', address: sender } as const
  switch (staking.mode) {
    case 'delegate': {
      const { amount, cycles, startBurnHeight } = staking
      const numbers = [amount, cycles, startBurnHeight].map(value => Cl.uint(value))
      const call: ContractCall = {
        ...contract,
        functionName: 'stake',
        functionArgs: [pool, ...numbers, calldata],
        postConditions: [{ ...limit, condition: 'eq', amount }],
      }
      return buildCall(call, terms)
    }
    case 'extend': {
      const { staked, cycles } = staking
      const call: ContractCall = {
        ...contract,
        functionName: 'stake-update',
        functionArgs: [pool, pool, Cl.uint(cycles), Cl.uint(0), calldata],
        // No more than what is locked already, whether the chain counts all of it or the difference.
        postConditions: [{ ...limit, condition: 'lte', amount: staked }],
      }
      return buildCall(call, terms)
    }
    case 'undelegate': {
      const call: ContractCall = {
        ...contract,
        functionName: 'unstake',
        functionArgs: [pool],
        postConditions: [{ type: 'pox-postcondition', address: sender, condition: 'will-perform' }],
      }
      return buildCall(call, terms)
    }
  }
}

const withoutPrefix = (hex: string): string => hex.replace(/^0x/, '')

/** The signature has 65 bytes: how to find the key from it, then its two numbers. */
export function combine(unsigned: string, signatures: string[]): string {
  const signature = takeOnlySignature('Stacks', signatures)
  const transaction = deserializeTransaction(withoutPrefix(unsigned))
  const { spendingCondition } = transaction.auth
  if (!isSingleSig(spendingCondition)) throw new Error('stacks: several keys own the account')
  spendingCondition.signature = createMessageSignature(withoutPrefix(signature))
  return `0x${bytesToHex(transaction.serializeBytes())}`
}

export const hashSigned = (signed: string): string =>
  `0x${deserializeTransaction(withoutPrefix(signed)).txid()}`
