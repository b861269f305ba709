import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { Certificate, Output, Place, ReadTransaction, Tokens } from './read-transaction.ts'

// Our reading of the ledger's rules. Each refusal bears the name of the rule.

export type Coin = Output & Place
export type Pool = { poolId: string; name: string; ticker: string; margin: number; stake: bigint }
export type Stake = { deposit: bigint; rewards: bigint; poolId?: string; dRep?: string }

/** The rules of the day. Amounts are lovelace, sizes bytes. */
export const params = {
  minFeeA: 44,
  minFeeB: 155_381,
  utxoCostPerByte: 4310,
  stakeKeyDeposit: 2_000_000,
  maxTxSize: 16_384,
  maxValueSize: 5000,
}

const START_OF_SECONDS = 1_596_059_091_000
const FIRST_SECOND = 4_492_800
/** In milliseconds: the wallet's computer may be behind the network. */
export const clock = { ahead: 0 }
export const getNetworkTime = () => Date.now() + clock.ahead
const slotNow = () => FIRST_SECOND + Math.floor((getNetworkTime() - START_OF_SECONDS) / 1000)

export const sumCoins = (parts: { amount: bigint }[]) =>
  parts.reduce((total, { amount }) => total + amount, 0n)

export function refuse(reason: string): never {
  throw new Error(reason)
}

export function checkTransaction(
  read: ReadTransaction,
  inputs: Coin[],
  stakes: Map<string, Stake>,
  pools: Pool[],
): void {
  checkSizes(read)
  checkStakes(read, stakes, pools)
  checkSums(read, inputs)
  checkWitnesses(read, inputs)
}

export function applyCertificate(stakes: Map<string, Stake>, certificate: Certificate): void {
  const { stakeKey } = certificate
  if (certificate.type === 'register') {
    stakes.set(stakeKey, { deposit: certificate.deposit, rewards: 0n })
  }
  if (certificate.type === 'leave') stakes.delete(stakeKey)
  const stake = stakes.get(stakeKey)
  if (certificate.type === 'delegate' && stake) stake.poolId = certificate.poolId
  if (certificate.type === 'vote' && stake) stake.dRep = certificate.dRep
}

function checkSizes({ size, fee, outputs, lastSlot, memo }: ReadTransaction): void {
  if (size > params.maxTxSize) refuse(`MaxTxSizeUTxO: ${size} bytes`)
  if (lastSlot < slotNow()) refuse('OutsideValidityIntervalUTxO')
  const leastFee = BigInt(size * params.minFeeA + params.minFeeB)
  if (fee < leastFee) refuse(`FeeTooSmallUTxO: ${fee} in place of ${leastFee}`)
  for (const output of outputs) {
    const least = BigInt((160 + output.size) * params.utxoCostPerByte)
    if (output.amount < least) refuse(`BabbageOutputTooSmallUTxO: ${output.amount} below ${least}`)
    if (output.valueSize > params.maxValueSize) refuse('OutputTooBigUTxO')
  }
  if (memo.named !== memo.given) refuse('ConflictingMetadataHash')
}

function checkStakes(
  { certificates, withdrawals }: ReadTransaction,
  stakes: Map<string, Stake>,
  pools: Pool[],
): void {
  const after = new Map([...stakes].map(([stakeKey, stake]) => [stakeKey, { ...stake }]))
  for (const [stakeKey, amount] of withdrawals) {
    const stake = after.get(stakeKey)
    if (stake?.rewards !== amount) refuse('WithdrawalsNotInRewardsCERTS')
    // Whoever votes in this very transaction has not voted before it.
    if (stake.dRep === undefined) refuse('ConwayWdrlNotDelegatedToDRep')
    stake.rewards = 0n
  }
  for (const certificate of certificates) {
    const stake = after.get(certificate.stakeKey)
    if (certificate.type === 'register') {
      if (stake) refuse('StakeKeyRegisteredDELEG')
      if (certificate.deposit !== BigInt(params.stakeKeyDeposit)) refuse('IncorrectDepositDELEG')
    } else {
      if (!stake) refuse('StakeKeyNotRegisteredDELEG')
      if (certificate.type === 'delegate') {
        const isKnown = pools.some(({ poolId }) => poolId === certificate.poolId)
        if (!isKnown) refuse('DelegateeStakePoolNotRegisteredDELEG')
      }
      if (certificate.type === 'leave') {
        if (stake.rewards > 0n) refuse('StakeKeyHasNonZeroRewardAccountBalanceDELEG')
        if (stake.deposit !== certificate.deposit) refuse('IncorrectDepositDELEG')
      }
    }
    applyCertificate(after, certificate)
  }
}

function checkSums(read: ReadTransaction, inputs: Coin[]): void {
  const { outputs, fee, certificates, withdrawals } = read
  const deposits = (type: string) =>
    certificates.reduce(
      (total, one) => total + (one.type === type && 'deposit' in one ? one.deposit : 0n),
      0n,
    )
  const withdrawn = [...withdrawals.values()].reduce((total, amount) => total + amount, 0n)
  const given = sumCoins(inputs) + withdrawn + deposits('leave')
  const spent = sumCoins(outputs) + fee + deposits('register')
  if (given !== spent) refuse(`ValueNotConservedUTxO: ${given} in, ${spent} out`)

  const count = (parts: Output[]) => {
    const total: Tokens = new Map()
    for (const [id, amount] of parts.flatMap(({ tokens }) => [...tokens])) {
      total.set(id, (total.get(id) ?? 0n) + amount)
    }
    return [...total].map(String).sort().join()
  }
  if (count(inputs) !== count(outputs)) refuse('ValueNotConservedUTxO: tokens')
}

function checkWitnesses(read: ReadTransaction, inputs: Coin[]): void {
  const { hash, witnesses, certificates, withdrawals } = read
  const signers = new Set(
    witnesses.map(({ publicKey, signature }) => {
      if (!ed25519.verify(signature, hexToBytes(hash), publicKey)) refuse('InvalidWitnessesUTXOW')
      return bytesToHex(blake2b(publicKey, { dkLen: 28 }))
    }),
  )
  const needed = [
    ...inputs.map(({ address }) => address.slice(2, 58)),
    ...certificates.map(({ stakeKey }) => stakeKey),
    ...withdrawals.keys(),
  ]
  if (!needed.every(key => signers.has(key))) refuse('MissingVKeyWitnessesUTXOW')
}
