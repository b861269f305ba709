import { numberToBytesLE } from '@noble/curves/utils.js'
import { concatBytes } from '@noble/hashes/utils.js'
import {
  AccountRole,
  type Address,
  address,
  getAddressEncoder,
  type Instruction,
} from '@solana/kit'
import { STAKE_PROGRAM_ADDRESS } from '../../node/program-ids.ts'

// In the form that also names the chain's clock and the like: device apps know this one.

const CLOCK = address('SysvarC1ock11111111111111111111111111111111')
const RENT = address('SysvarRent111111111111111111111111111111111')
const STAKE_HISTORY = address('SysvarStakeHistory1111111111111111111111111')
const STAKE_CONFIG = address('StakeConfig11111111111111111111111111111111')

export const STAKE_ACCOUNT_SIZE = 200n

const NO_LOCKUP = new Uint8Array(8 + 8 + 32)

export const initializeStake = (stake: Address, owner: Address): Instruction =>
  stakeInstruction(0, [writable(stake), readonly(RENT)], encode(owner), encode(owner), NO_LOCKUP)

export const delegateStake = (stake: Address, vote: Address, authority: Address): Instruction =>
  stakeInstruction(2, [
    writable(stake),
    ...[vote, CLOCK, STAKE_HISTORY, STAKE_CONFIG].map(readonly),
    signer(authority),
  ])

export const splitStake = (
  stake: Address,
  part: Address,
  authority: Address,
  amount: bigint,
): Instruction =>
  stakeInstruction(
    3,
    [writable(stake), writable(part), signer(authority)],
    numberToBytesLE(amount, 8),
  )

export const withdrawStake = (
  stake: Address,
  to: Address,
  authority: Address,
  amount: bigint,
): Instruction =>
  stakeInstruction(
    4,
    [writable(stake), writable(to), readonly(CLOCK), readonly(STAKE_HISTORY), signer(authority)],
    numberToBytesLE(amount, 8),
  )

export const deactivateStake = (stake: Address, authority: Address): Instruction =>
  stakeInstruction(5, [writable(stake), readonly(CLOCK), signer(authority)])

function stakeInstruction(
  index: number,
  accounts: Instruction['accounts'],
  ...data: Uint8Array[]
): Instruction {
  const programAddress = STAKE_PROGRAM_ADDRESS
  return { programAddress, accounts, data: concatBytes(Uint8Array.of(index, 0, 0, 0), ...data) }
}

const encode = (account: Address) => new Uint8Array(getAddressEncoder().encode(account))
export const writable = (account: Address) => ({ address: account, role: AccountRole.WRITABLE })
export const readonly = (account: Address) => ({ address: account, role: AccountRole.READONLY })
export const signer = (account: Address) => ({
  address: account,
  role: AccountRole.READONLY_SIGNER,
})
