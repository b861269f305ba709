import { createAsyncCache } from '#core/async/async-cache.ts'
import { shareReads } from '#core/generic-bridge/reading/share-reads.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { BLOCK_MILLISECONDS, getPolkadotChain } from '../config.ts'
import {
  type PolkadotFunds,
  type PolkadotHolding,
  readFunds,
  readHolding,
} from '../node/account.ts'
import { loadRuntime, type Runtime, readConstant } from '../node/runtime.ts'
import { readEntries } from '../node/storage.ts'
import { type PolkadotNomination, readNominations } from './nominations.ts'

export type PolkadotStake = {
  /** All coins of the account, as they were in the same block. */
  funds: PolkadotFunds
  /** All that is bonded, what is being unlocked included. */
  total: bigint
  active: bigint
  unlockings: PolkadotUnlocking[]
  /** The account whose stake this one manages. */
  stash?: string
  /** Missing when the node does not tell who backs whom, which the coins do not hang on. */
  nominations?: PolkadotNomination[]
}

export type PolkadotUnlocking = { amount: bigint; isReady: boolean; completionDate: Date }

type Ledger = {
  stash: string
  total: bigint
  active: bigint
  unlocking: { value: bigint; era: number }[]
}
export type ActiveEra = { index: number; start?: bigint }
type Nominators = { targets: string[] }

/** What the account has, and its stake where there is one. */
export const readAccount = shareReads(async (context, address) => {
  const holding = await readHolding(context, address)
  const stake = await readStake(context, address, holding)
  return { holding: { ...holding, ...stake?.funds }, stake }
})

async function readStake(
  context: CoinApiContext,
  address: string,
  { controller, hasLedger }: Pick<PolkadotHolding, 'controller' | 'hasLedger'>,
): Promise<PolkadotStake | undefined> {
  if (!controller && !hasLedger) return undefined
  const runtime = await loadRuntime(context)
  const [{ data: funds }, ledger, managed, era, nominators] = await readEntries<
    [
      { data: Parameters<typeof readFunds>[0] },
      Ledger | undefined,
      Ledger | undefined,
      ActiveEra | undefined,
      Nominators | undefined,
    ]
  >(
    context,
    runtime,
    ['System', 'Account', address],
    ['Staking', 'Ledger', controller ?? address],
    ['Staking', 'Ledger', address],
    ['Staking', 'ActiveEra'],
    ['Staking', 'Nominators', address],
  )
  const { index, start } = era ?? { index: 0 }
  const own = controller ? ledger : undefined
  const eraLength = getEraLength(context, runtime)
  const choice = { address, era: index, targets: nominators?.targets ?? [] }
  const nominations = await ifTold(readNominations(context, runtime, choice))
  return {
    funds: readFunds(funds),
    total: own?.total ?? 0n,
    active: own?.active ?? 0n,
    unlockings: (own?.unlocking ?? []).map(({ value, era: end }) => ({
      amount: value,
      isReady: end <= index,
      completionDate: new Date(Number(start ?? 0n) + (end - index) * eraLength),
    })),
    ...(managed && { stash: managed.stash }),
    ...(nominations && { nominations }),
  }
}

function getEraLength({ currencyId }: CoinApiContext, runtime: Runtime): number {
  const { sessionBlocks = 0 } = getPolkadotChain(currencyId)
  const sessions = readConstant<number>(runtime, 'Staking', 'SessionsPerEra')
  return sessions * sessionBlocks * BLOCK_MILLISECONDS
}

export type StakingRules = {
  /** Less than this cannot be bonded at all. */
  minimumBond: bigint
  /** Less than this cannot choose validators. */
  minimumToNominate: bigint
  /** How long money is on its way back. */
  unbondingDays: number
}

const DAY = 86_400_000

/** Screens need them at every key. */
export const getStakingRules = createAsyncCache(
  async (context: CoinApiContext): Promise<StakingRules> => {
    const runtime = await loadRuntime(context)
    const [nominate, validate] = await readEntries<[bigint, bigint]>(
      context,
      runtime,
      ['Staking', 'MinNominatorBond'],
      ['Staking', 'MinValidatorBond'],
    )
    const isValidatingCheaper = validate < nominate
    const eras = readConstant<number>(runtime, 'Staking', 'BondingDuration')
    return {
      minimumBond: isValidatingCheaper ? validate : nominate,
      minimumToNominate: nominate,
      unbondingDays: Math.ceil((eras * getEraLength(context, runtime)) / DAY),
    }
  },
  ({ currencyId }) => currencyId,
)
