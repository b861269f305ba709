import { NEVER } from 'rxjs'
import { describe, expect, it } from 'vitest'
import type { AppCatalogueEntry } from './app-catalogue.ts'
import {
  type AppManagerAction,
  type AppManagerState,
  createAppManagerState,
  getNextAppOperation,
  reduceAppManager,
} from './app-manager-state.ts'

const entry = (name: string, ...dependencies: string[]): AppCatalogueEntry => ({
  name,
  version: '2.0.0',
  hash: '',
  bytes: 1,
  icon: '',
  isDeveloperTool: false,
  dependencies,
})
const apps = [entry('Ethereum'), entry('Polygon', 'Ethereum'), entry('Plugin', 'Polygon')]
const have = (name: string, version = '2.0.0') => ({ name, version, blocks: 1 })
const apply = (state: AppManagerState, ...actions: AppManagerAction[]) =>
  actions.reduce(reduceAppManager, state)

describe('the app manager', () => {
  it('installs what an app needs before it, and removes what needs an app before it', () => {
    const empty = createAppManagerState(apps, [])
    expect(apply(empty, { type: 'install', name: 'Plugin' }).installQueue).toEqual([
      'Ethereum',
      'Polygon',
      'Plugin',
    ])
    const full = createAppManagerState(
      apps,
      apps.map(({ name }) => have(name)),
    )
    for (const action of [{ type: 'uninstall', name: 'Ethereum' }, { type: 'wipe' }] as const)
      expect(apply(full, action).uninstallQueue).toEqual(['Plugin', 'Polygon', 'Ethereum'])
  })

  it('works through its queues one by one, and stops at an error until the user has seen it', () => {
    const queued = apply(createAppManagerState(apps, [have('Ethereum', '1.0.0')]), {
      type: 'updateAll',
    })
    const operation = getNextAppOperation(queued)
    expect(operation).toEqual({ type: 'install', name: 'Ethereum' })
    if (!operation) return
    const running = apply(queued, { type: 'operationStarted', operation, progress: NEVER })
    expect(getNextAppOperation(running)).toBeNull()

    const done = apply(running, { type: 'operationDone', operation, blocks: 3 })
    expect(done.installed).toEqual([
      { name: 'Ethereum', version: '2.0.0', blocks: 3, updated: true },
    ])
    expect(done.updateAllQueue).toEqual([])

    const failed = apply(running, { type: 'operationFailed', operation, error: new Error('no') })
    expect(getNextAppOperation(failed)).toBeNull()
    expect(getNextAppOperation(apply(failed, { type: 'recover' }))).toBeNull()
  })

  it('takes a removal back when the app is wanted after all', () => {
    const state = createAppManagerState(apps, [have('Ethereum')])
    const changed = apply(
      state,
      { type: 'uninstall', name: 'Ethereum' },
      { type: 'install', name: 'Ethereum' },
    )
    expect(getNextAppOperation(changed)).toBeNull()
  })

  it('removes all, also the app that the device is installing', () => {
    const queued = apply(createAppManagerState(apps, [have('Ethereum')]), {
      type: 'install',
      name: 'Plugin',
    })
    const operation = { type: 'install', name: 'Polygon' } as const
    const wiped = apply(
      queued,
      { type: 'operationStarted', operation, progress: NEVER },
      { type: 'wipe' },
    )
    expect(wiped.uninstallQueue.toSorted()).toEqual(['Ethereum', 'Polygon'])
    expect(wiped.installQueue).toEqual(['Polygon'])
  })

  it('restores the apps that the catalogue still has', () => {
    const state = createAppManagerState(apps, [have('Ethereum')], ['Ethereum', 'Polygon', 'Gone'])
    expect(state.installQueue).toEqual(['Polygon'])
  })
})
