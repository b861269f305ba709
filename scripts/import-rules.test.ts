import { expect, test } from 'vitest'
import { findBrokenRule, type Import } from './import-rules.ts'
import { listImports, readSource, sourceFiles } from './source-imports.ts'

test('every import under src keeps the order of folders', () => {
  const imports = listImports()
  const broken = imports.flatMap(entry => {
    const { from, to } = entry
    const reason = isTest(from) ? undefined : findBrokenRule(entry)
    if (!reason || (to.startsWith('../') && isForTests(from, imports))) return []
    return [`${from} → ${to}: ${reason}`]
  })
  expect(broken).toEqual([])
})

test('areas of the renderer import each other by the alias, so that a move breaks little', () => {
  const area = (path: string) => path.split('/').slice(0, 3).join('/')
  const broken = listImports().filter(
    ({ from, to, isRelative }) =>
      isRelative && to.startsWith('renderer/') && area(from) !== area(to),
  )
  expect(broken.map(({ from, to }) => `${from} → #${to}`)).toEqual([])
})

// What loads later gets the first page's exports as they were at its start: see `first-script.mjs`.
test('no module exports what changes later', () => {
  expect(sourceFiles.filter(path => /^export let /m.test(readSource(path)))).toEqual([])
})

test.each([
  ['core/env/env.ts', 'core/sync/sync-queue.ts', false],
  ['core/sync/sync-queue.ts', 'core/env/env.ts', true],
  ['coins/bitcoin/fees/fee.ts', 'coins/evm/fees.ts', false],
  ['coins/xrp/node/ledgers.ts', 'coins/xrp/history/list-operations.ts', false],
  ['coins/xrp/transaction/combine.ts', 'coins/xrp/node/ledgers.ts', true],
  ['coins/xrp/node/ledgers.ts', 'coins/xrp/errors.ts', true],
  ['renderer/families/bitcoin/module.ts', 'coins/bitcoin/family.ts', true],
  ['renderer/families/bitcoin/module.ts', 'coins/evm/family.ts', false],
  ['renderer/screens/market/list.tsx', 'renderer/shell/routes/route-table.ts', false],
  ['renderer/frame/root/screens.tsx', 'renderer/shell/routes/route-table.ts', true],
  ['renderer/shell/store/use-store.ts', 'renderer/screens/send/send.ts', false],
  ['renderer/screens/portfolio/page.tsx', 'renderer/screens/send/send.ts', true],
  ['renderer/screens/send/send.ts', 'renderer/screens/portfolio/page.tsx', false],
  ['renderer/shell/store/use-store.ts', 'renderer/shell/persistence/database.ts', false],
  ['renderer/shell/persistence/database.ts', 'renderer/shell/store/use-store.ts', true],
  ['renderer/screens/unheard-of/page.tsx', 'renderer/screens/send/send.ts', false],
  ['device/kit/kit.ts', 'main/start/main.ts', false],
  ['main/start/main.ts', '../sandbox/main.ts', false],
])('%s may import %s: %s', (from, to, isAllowed) => {
  expect(findBrokenRule({ from, to, isType: false }) === undefined).toBe(isAllowed)
})

/** Tests and benches may reach for whatever they check against. */
function isTest(path: string): boolean {
  return /\.(test|bench)\.tsx?$/.test(path)
}

/** What only tests use may use the sandbox, as they do. */
function isForTests(path: string, imports: Import[]): boolean {
  const users = imports.filter(({ to }) => to === path)
  return users.length > 0 && users.every(({ from }) => isTest(from) || isForTests(from, imports))
}
