import { withDependencies, withDependents } from './app-catalogue.ts'
import type { AppManagerState } from './app-manager-state.ts'

type Facts = {
  /** Of an app in the catalogue. */
  blocksOf(name: string): number
  freeBlocks: number
  /** Apps that the user would miss. */
  usedApps: ReadonlySet<string>
}

export type RoomPlan = {
  /** What is missing for all that is still to be installed. */
  missingBlocks: number
  /** The ones that can go, those that the user needs least first. */
  removable: { name: string; blocks: number; isUsed: boolean }[]
  /** Enough of them: the smallest one that will do, or several. */
  suggested: string[]
}

/** What to remove from a full device, so that the apps in the queue fit. */
export function planRoom(state: AppManagerState, facts: Facts): RoomPlan {
  const { installed, installQueue, appByName } = state
  const sizes = new Map(installed.map(({ name, blocks }) => [name, blocks]))
  const needed = new Set(installQueue.flatMap(name => withDependencies(name, appByName)))
  // An update takes the place of what was there.
  const growth = installQueue.map(name => facts.blocksOf(name) - (sizes.get(name) ?? 0))
  const present = installed.map(({ name }) => name)
  const isMissed = (name: string) =>
    withDependents(name, present, appByName).some(app => facts.usedApps.has(app))
  const removable = installed
    .filter(({ name }) => !needed.has(name))
    .map(({ name, blocks }) => ({ name, blocks, isUsed: isMissed(name) }))
    .toSorted((a, b) => Number(a.isUsed) - Number(b.isUsed) || b.blocks - a.blocks)

  const names = removable.map(({ name }) => name)
  const missing = growth.reduce((sum, blocks) => sum + blocks, 0) - facts.freeBlocks
  // The device has refused, so at least something has to go.
  const missingBlocks = Math.min(Math.max(1, missing), countFreed(state, names))
  const isEnough = (removed: string[]) => countFreed(state, removed) >= missingBlocks
  const alone = removable.findLast(({ name, isUsed }) => !isUsed && isEnough([name]))
  const count = names.findIndex((_, index) => isEnough(names.slice(0, index + 1))) + 1
  return { missingBlocks, removable, suggested: alone ? [alone.name] : names.slice(0, count) }
}

/** Whatever needs a removed app goes with it. */
export function countFreed({ installed, appByName }: AppManagerState, removed: string[]): number {
  const present = installed.map(({ name }) => name)
  const gone = new Set(removed.flatMap(name => withDependents(name, present, appByName)))
  return installed.reduce((sum, { name, blocks }) => sum + (gone.has(name) ? blocks : 0), 0)
}
