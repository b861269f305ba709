import {
  type Address,
  type EncodedAccount,
  getAddressDecoder,
  getU64Decoder,
  type ReadonlyUint8Array,
} from '@solana/kit'
import { getMintDecoder, getTokenDecoder, TOKEN_PROGRAM_ADDRESS } from '@solana-program/token'
import { STAKE_PROGRAM, TOKEN_2022_PROGRAM, VOTE_PROGRAM } from './programs.ts'

// Accounts as nodes explain them ("jsonParsed").

type Explained = { program: string; parsed: { type: string; info: object } }

export function explainAccount(account: EncodedAccount) {
  const { programAddress, data } = account
  return {
    lamports: Number(account.lamports),
    owner: programAddress,
    executable: account.executable,
    data: explainData(account) ?? [toBase64(data), 'base64'],
    rentEpoch: 0,
    space: data.length,
  }
}

const toBase64 = (data: ReadonlyUint8Array) => Buffer.from(data).toString('base64')

function explainData(account: EncodedAccount): Explained | undefined {
  const data = new Uint8Array(account.data)
  if (data.length === 0) return undefined
  switch (account.programAddress) {
    case TOKEN_PROGRAM_ADDRESS:
      return explainToken('spl-token', data)
    case TOKEN_2022_PROGRAM:
      return explainToken('spl-token-2022', data)
    case STAKE_PROGRAM:
      return explainStake(data)
    case SYSVARS:
      return account.address === CLOCK ? explainClock(data) : explainStakeHistory(data)
    case VOTE_PROGRAM:
      return { program: 'vote', parsed: { type: 'vote', info: {} } }
    default:
      return undefined
  }
}

const TOKEN_ACCOUNT_SIZE = 165
const TOKEN_ACCOUNT = 2
const states = ['uninitialized', 'initialized', 'frozen']

function explainToken(program: string, data: Uint8Array): Explained {
  const isAccount = data.length === TOKEN_ACCOUNT_SIZE || data[TOKEN_ACCOUNT_SIZE] === TOKEN_ACCOUNT
  const extensions = readExtensions(data)
  const more = extensions.length > 0 && { extensions }
  if (!isAccount) {
    const { decimals, supply } = getMintDecoder().decode(data)
    return {
      program,
      parsed: { type: 'mint', info: { decimals, supply: String(supply), ...more } },
    }
  }
  const { mint, owner, amount, state } = getTokenDecoder().decode(data)
  const info = { mint, owner, state: states[state], tokenAmount: { amount: String(amount) } }
  return { program, parsed: { type: 'account', info: { ...info, ...more } } }
}

const extensionNames = new Map([
  [1, 'transferFeeConfig'],
  [2, 'transferFeeAmount'],
  [7, 'immutableOwner'],
])

function readExtensions(data: Uint8Array) {
  const view = new DataView(data.buffer, data.byteOffset)
  const found: object[] = []
  for (let offset = TOKEN_ACCOUNT_SIZE + 1; offset + 4 <= data.length; ) {
    const kind = view.getUint16(offset, true)
    const length = view.getUint16(offset + 2, true)
    const value = data.subarray(offset + 4, offset + 4 + length)
    const extension = extensionNames.get(kind)
    if (extension) {
      found.push({ extension, ...(kind === 1 && { state: readTransferFees(value) }) })
    }
    offset += 4 + length
  }
  return found
}

/** Two authorities and what was withheld stand before the rules. */
const FEE_RULES_OFFSET = 32 + 32 + 8
const FEE_RULE_SIZE = 18

function readTransferFees(data: Uint8Array) {
  const view = new DataView(data.buffer, data.byteOffset)
  const readRule = (offset: number) => ({
    epoch: Number(view.getBigUint64(offset, true)),
    maximumFee: Number(view.getBigUint64(offset + 8, true)),
    transferFeeBasisPoints: view.getUint16(offset + 16, true),
  })
  return {
    olderTransferFee: readRule(FEE_RULES_OFFSET),
    newerTransferFee: readRule(FEE_RULES_OFFSET + FEE_RULE_SIZE),
  }
}

const SYSVARS = 'Sysvar1111111111111111111111111111111111111'
const CLOCK = 'SysvarC1ock11111111111111111111111111111111'
const HISTORY_ENTRY_SIZE = 32

/** Of what the chain keeps for programs, the wallet reads these only. */
function explainClock(data: Uint8Array): Explained {
  const [slot, epochStartTimestamp, epoch, leaderScheduleEpoch, unixTimestamp] = [
    ...[0, 8, 16, 24, 32],
  ].map(offset => Number(getU64Decoder().read(data, offset)[0]))
  const info = { slot, epoch, epochStartTimestamp, leaderScheduleEpoch, unixTimestamp }
  return { program: 'sysvar', parsed: { type: 'clock', info } }
}

function explainStakeHistory(data: Uint8Array): Explained {
  const number = (offset: number) => Number(getU64Decoder().read(data, offset)[0])
  const info = Array.from({ length: number(0) }, (_, index) => {
    const [epoch, effective, activating, deactivating] = [0, 8, 16, 24].map(field =>
      number(8 + index * HISTORY_ENTRY_SIZE + field),
    )
    return { epoch, stakeHistory: { effective, activating, deactivating } }
  })
  return { program: 'sysvar', parsed: { type: 'stakeHistory', info } }
}

const DELEGATED = 2

function explainStake(data: Uint8Array): Explained | undefined {
  const number = (offset: number) => getU64Decoder().read(data, offset)[0]
  const address = (offset: number) => getAddressDecoder().read(data, offset)[0]
  const kind = data[0]
  if (!kind) return undefined
  const meta = {
    rentExemptReserve: String(number(4)),
    authorized: { staker: address(12), withdrawer: address(44) },
    lockup: {
      unixTimestamp: Number(number(76)),
      epoch: Number(number(84)),
      custodian: address(92),
    },
  }
  const delegation = {
    voter: address(124),
    stake: String(number(156)),
    activationEpoch: String(number(164)),
    deactivationEpoch: String(number(172)),
  }
  return kind === DELEGATED
    ? { program: 'stake', parsed: { type: 'delegated', info: { meta, stake: { delegation } } } }
    : { program: 'stake', parsed: { type: 'initialized', info: { meta, stake: null } } }
}

/** What a token account holds; nothing for every other account. */
export function readToken({ programAddress, data }: EncodedAccount) {
  const tokenPrograms: Address[] = [TOKEN_PROGRAM_ADDRESS, TOKEN_2022_PROGRAM]
  const isToken = tokenPrograms.includes(programAddress)
  if (!isToken || data.length < TOKEN_ACCOUNT_SIZE || data[TOKEN_ACCOUNT_SIZE] === 1) {
    return undefined
  }
  const { mint, owner, amount } = getTokenDecoder().decode(data)
  return { mint, owner, amount: String(amount), programId: programAddress }
}
