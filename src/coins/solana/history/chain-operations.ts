import type { Asset, ChainOperation, ChainOperationDetails } from '#core/model/coin-api.ts'
import {
  type Instruction,
  listInstructions,
  listTokenChanges,
  type ParsedTransaction,
  readMemo,
  tokenTransferParties,
} from '../node/parsed-transaction.ts'
import { TOKEN_2022_PROGRAM_ADDRESS, TOKEN_PROGRAM_ADDRESS } from '../node/program-ids.ts'
import { findAssociatedTokenAddress } from '../node/programs.ts'

type Movement = Pick<ChainOperation, 'type' | 'senders' | 'recipients' | 'value' | 'asset'> & {
  details?: ChainOperationDetails
}

const NATIVE: Asset = { type: 'native' }

/** What a transaction did to an address, its stakes and its token accounts. */
export async function toChainOperations(
  transaction: ParsedTransaction,
  address: string,
): Promise<ChainOperation[]> {
  const movements = [
    ...listCoinMovements(transaction, address),
    ...(await listTokenMovements(transaction, address)),
  ]
  return movements.map((movement, index) =>
    toGenericOperation(transaction, address, movement, index),
  )
}

function toGenericOperation(
  transaction: ParsedTransaction,
  address: string,
  { details, ...movement }: Movement,
  index: number,
): ChainOperation {
  const { slot, blockTime, meta } = transaction
  const hash = transaction.transaction.signatures[0] ?? ''
  const time = new Date((blockTime ?? 0) * 1000)
  const feesPayer = getFeesPayer(transaction)
  const memo = readMemo(transaction)
  return {
    id: `${address}-${hash}-${movement.type}-${index}`,
    ...movement,
    ...((details || memo) && { details: { ...details, ...(memo && { memo }) } }),
    tx: {
      hash,
      block: { height: slot, hash: '', time },
      fees: BigInt(meta.fee),
      ...(feesPayer && { feesPayer }),
      date: time,
      failed: meta.err !== null,
    },
  }
}

const getFeesPayer = ({ transaction }: ParsedTransaction): string | undefined =>
  transaction.message.accountKeys[0]?.pubkey

/**
 * Staked coins are part of the balance, so that moving them there and back costs the fee only. What
 * is left besides came from others or went to them.
 */
function listCoinMovements(transaction: ParsedTransaction, address: string): Movement[] {
  const instructions = listInstructions(transaction)
  const changes = listCoinChanges(transaction)
  const own = new Set([address, ...listOwnStakes(instructions, address)])
  const paid = getFeesPayer(transaction) === address ? BigInt(transaction.meta.fee) : 0n
  const moved = changes.reduce((sum, one) => (own.has(one.account) ? sum + one.change : sum), 0n)
  const others = changes.filter(({ account }) => !own.has(account))

  const movements: Movement[] = []
  const add = (type: string, value: bigint, rest: Partial<Movement> = {}) =>
    movements.push({ type, value, senders: [address], recipients: [], asset: NATIVE, ...rest })

  const stake = transaction.meta.err === null && describeStaking(instructions, address)
  if (stake) {
    const { type, account, amount } = stake
    const details = { stake: describeStake(transaction, stake) }
    add(type, type === 'STAKE' ? amount + paid : paid, { recipients: [account], details })
  }
  if (moved > 0n) {
    const senders = others.filter(({ change }) => change < 0n).map(({ account }) => account)
    add('IN', moved, { senders, recipients: [address] })
  }
  if (moved < 0n) {
    const recipients = others.filter(({ change }) => change > 0n).map(({ account }) => account)
    const isRent = -moved === sumTokenRents(instructions, address)
    const isOptIn = isRent && listTokenChanges(transaction).every(({ change }) => change === 0n)
    const type = isOptIn ? 'OPT_IN' : isRent ? 'FEES' : 'OUT'
    add(type, -moved, { recipients })
  }
  // Left out later where another movement carries the fee.
  if (paid > 0n) add('FEES', 0n)
  return movements
}

/** For who looks at the operation: the coins of a stake that begins anew were there before. */
function describeStake(
  { transaction, meta }: ParsedTransaction,
  { type, account: address, amount, validator }: Staking,
) {
  if (type !== 'STAKE') return { address, amount }
  const place = transaction.message.accountKeys.findIndex(({ pubkey }) => pubkey === address)
  const staked = BigInt(meta.postBalances[place] ?? 0)
  return { address, amount: staked, ...(validator && { validator }) }
}

/** In lamports, without the fee. */
function listCoinChanges({ transaction, meta }: ParsedTransaction) {
  return transaction.message.accountKeys.map(({ pubkey: account }, index) => {
    const change = BigInt(meta.postBalances[index] ?? 0) - BigInt(meta.preBalances[index] ?? 0)
    return { account, change: index === 0 ? change + BigInt(meta.fee) : change }
  })
}

function listOwnStakes(instructions: Instruction[], owner: string): unknown[] {
  return instructions.flatMap(({ name, info }) => {
    switch (name) {
      case 'stake initialize': {
        const authorized = info.authorized as { withdrawer?: string } | undefined
        return authorized?.withdrawer === owner ? [info.stakeAccount] : []
      }
      case 'stake initializeChecked':
        return info.withdrawer === owner ? [info.stakeAccount] : []
      case 'stake merge':
        return info.stakeAuthority === owner ? [info.source, info.destination] : []
      case 'stake withdraw':
        return info.withdrawAuthority === owner ? [info.stakeAccount] : []
      case 'stake split':
        return info.stakeAuthority === owner ? [info.stakeAccount, info.newSplitAccount] : []
      default:
        return []
    }
  })
}

type Staking = {
  type: 'STAKE' | 'UNSTAKE' | 'WITHDRAW'
  account: string
  amount: bigint
  validator?: string
}

/** The operation's name, and the coins that it moved. */
function describeStaking(instructions: Instruction[], owner: string): Staking | undefined {
  const find = (name: string, right: string) =>
    instructions.find(one => one.name === `stake ${name}` && one.info[right] === owner)?.info
  const delegated = find('delegate', 'stakeAuthority')
  if (delegated) {
    const account = String(delegated.stakeAccount)
    const created = instructions.find(
      ({ name, info }) => /^system createAccount/.test(name) && info.newAccount === account,
    )
    const { voteAccount } = delegated
    return {
      type: 'STAKE',
      account,
      amount: readLamports(created?.info),
      ...(typeof voteAccount === 'string' && { validator: voteAccount }),
    }
  }
  const deactivated = find('deactivate', 'stakeAuthority')
  if (deactivated) {
    return { type: 'UNSTAKE', account: String(deactivated.stakeAccount), amount: 0n }
  }
  const withdrawn = find('withdraw', 'withdrawAuthority')
  if (!withdrawn) return undefined
  const account = String(withdrawn.stakeAccount)
  return { type: 'WITHDRAW', account, amount: readLamports(withdrawn) }
}

/** What the address paid so that its own or another's new token accounts can exist. */
function sumTokenRents(instructions: Instruction[], payer: string): bigint {
  return instructions
    .filter(
      ({ name, info }) =>
        name === 'system createAccount' &&
        info.source === payer &&
        tokenPrograms.includes(String(info.owner)),
    )
    .reduce((sum, { info }) => sum + readLamports(info), 0n)
}

const tokenPrograms: string[] = [TOKEN_PROGRAM_ADDRESS, TOKEN_2022_PROGRAM_ADDRESS]

const readLamports = (info: Instruction['info'] | undefined) => BigInt(Number(info?.lamports ?? 0))

async function listTokenMovements(
  transaction: ParsedTransaction,
  address: string,
): Promise<Movement[]> {
  const movements = listTokenChanges(transaction).map(
    async ({ account, owner, mint, programId, change }): Promise<Movement[]> => {
      if ((owner && owner !== address) || change === 0n) return []
      const type = programId === TOKEN_2022_PROGRAM_ADDRESS ? 'spl-token-2022' : 'spl-token'
      // The balance knows this one only.
      if (account !== (await findAssociatedTokenAddress(address, mint, type))) return []
      return [
        {
          type: change > 0n ? 'IN' : 'OUT',
          value: change > 0n ? change : -change,
          ...tokenTransferParties(transaction, mint),
          asset: { type, assetReference: mint, assetOwner: address },
        },
      ]
    },
  )
  return (await Promise.all(movements)).flat()
}
