import { expect, test } from 'vitest'
import { createAppManagerState, reduceAppManager } from './app-manager-state.ts'
import { countFreed, planRoom } from './make-room.ts'

const sizes: Record<string, number> = {
  Ethereum: 20,
  Polygon: 10,
  Bitcoin: 30,
  Litecoin: 15,
  XRP: 12,
}
const needs: Record<string, string[]> = { Polygon: ['Ethereum'] }
const apps = Object.entries(sizes).map(([name, bytes]) => ({
  name,
  bytes,
  version: '2',
  hash: '',
  icon: '',
  isDeveloperTool: false,
  dependencies: needs[name] ?? [],
}))
const have = (...names: string[]) =>
  names.map(name => ({ name, version: '2', blocks: sizes[name] ?? 0 }))

test('names the apps that nobody needs first, and never what the new app stands on', () => {
  const start = createAppManagerState(apps, have('Ethereum', 'Bitcoin', 'Litecoin', 'XRP'))
  const state = reduceAppManager(start, { type: 'install', name: 'Polygon' })
  const facts = { blocksOf: (name: string) => sizes[name] ?? 0, usedApps: new Set(['Bitcoin']) }
  const plan = (freeBlocks: number) => planRoom(state, { ...facts, freeBlocks })

  expect(plan(2)).toMatchObject({ missingBlocks: 8, suggested: ['XRP'] })
  expect(plan(2).removable.map(({ name }) => name)).toEqual(['Litecoin', 'XRP', 'Bitcoin'])
  expect(plan(-10)).toMatchObject({ missingBlocks: 20, suggested: ['Litecoin', 'XRP'] })
  // The device refused, whatever the figures say.
  expect(plan(50)).toMatchObject({ missingBlocks: 1, suggested: ['XRP'] })
})

test('counts what goes with a removed app', () => {
  const state = createAppManagerState(apps, have('Ethereum', 'Polygon', 'XRP'))
  expect(countFreed(state, ['Ethereum', 'Polygon'])).toBe(30)
  expect(countFreed(state, ['XRP'])).toBe(12)
})
