import {
  type Address,
  getAddressDecoder,
  getU64Decoder,
  type ReadonlyUint8Array,
} from '@solana/kit'
import { SYSTEM_PROGRAM_ADDRESS } from '@solana-program/system'
import { MEMO_PROGRAM, STAKE_PROGRAM } from './programs.ts'

export type ChainInstruction = { program: Address; accounts: Address[]; data: ReadonlyUint8Array }
type Info = Record<string, unknown>

/** As nodes explain it, where somebody reads the explanation. */
export function explainInstruction({ program, accounts, data }: ChainInstruction) {
  const bytes = new Uint8Array(data)
  const explain = (name: string, parsed: [string, Info] | undefined) =>
    parsed && { program: name, programId: program, parsed: { type: parsed[0], info: parsed[1] } }
  const explained =
    program === MEMO_PROGRAM
      ? { program: 'spl-memo', programId: program, parsed: new TextDecoder().decode(bytes) }
      : program === SYSTEM_PROGRAM_ADDRESS
        ? explain('system', readSystemInstruction(bytes, accounts))
        : program === STAKE_PROGRAM
          ? explain('stake', readStakeInstruction(bytes, accounts))
          : undefined
  return explained ?? { programId: program, accounts, data: '' }
}

const lamportsAt = (data: Uint8Array, offset: number) =>
  Number(getU64Decoder().read(data, offset)[0])
const addressAt = (data: Uint8Array, offset: number) => getAddressDecoder().read(data, offset)[0]

function readSystemInstruction(data: Uint8Array, accounts: Address[]): [string, Info] | undefined {
  const [source, newAccount] = accounts
  switch (data[0]) {
    case 0:
      return [
        'createAccount',
        { source, newAccount, lamports: lamportsAt(data, 4), owner: addressAt(data, 20) },
      ]
    case 2:
      return ['transfer', { source, destination: newAccount, lamports: lamportsAt(data, 4) }]
    case 3: {
      const end = 44 + lamportsAt(data, 36)
      const owner = addressAt(data, end + 16)
      return [
        'createAccountWithSeed',
        { source, newAccount, lamports: lamportsAt(data, end), owner },
      ]
    }
    default:
      return undefined
  }
}

function readStakeInstruction(data: Uint8Array, accounts: Address[]): [string, Info] | undefined {
  const [stakeAccount, second, third] = accounts
  const last = accounts.at(-1)
  switch (data[0]) {
    case 0: {
      const authorized = { staker: addressAt(data, 4), withdrawer: addressAt(data, 36) }
      return ['initialize', { stakeAccount, authorized }]
    }
    case 2:
      return ['delegate', { stakeAccount, voteAccount: second, stakeAuthority: last }]
    case 3:
      return [
        'split',
        {
          stakeAccount,
          newSplitAccount: second,
          stakeAuthority: third,
          lamports: lamportsAt(data, 4),
        },
      ]
    case 4:
      return [
        'withdraw',
        {
          stakeAccount,
          destination: second,
          withdrawAuthority: last,
          lamports: lamportsAt(data, 4),
        },
      ]
    case 5:
      return ['deactivate', { stakeAccount, stakeAuthority: last }]
    default:
      return undefined
  }
}
