import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { listGathered, listImports, readSource, sourceFiles } from './source-imports.ts'

/** The gallery and the tests show pieces of the wallet with them. */
const standIns = [
  'design/older/kit/fake-host.ts',
  'renderer/screens/balance/gallery-wallet.tsx',
  'renderer/screens/send/contacts/fake-address-book.tsx',
  'renderer/screens/send/entry/flow-at.tsx',
  'renderer/screens/send/sponsored/rent/fake-seam.ts',
  'renderer/screens/staking/made-up-family.tsx',
]

/** No service tells yet when an app loses the bridge that it was built on. */
const unopenedModals = ['MODAL_BRIDGE_SUNSET']

const isOfPage = (path: string) => /^(design|renderer)\//.test(path)
const isForTests = (path: string) =>
  /\.(test|bench|gallery)\.tsx?$|^design\/gallery\//.test(path) || standIns.includes(path)

test('a screen leads to every file of the page', () => {
  const reached = followFrom('renderer/start.tsx')
  const lost = sourceFiles.filter(path => isOfPage(path) && !isForTests(path) && !reached.has(path))
  expect(lost).toEqual([])
})

test('something opens every modal', () => {
  const files = sourceFiles.filter(path => /\.tsx?$/.test(path) && !isForTests(path))
  const [lists, others] = [true, false].map(isList =>
    files
      .filter(path => path.endsWith('/modals.ts') === isList)
      .map(readSource)
      .join(),
  ) as [string, string]
  const ids = [...lists.matchAll(/^ {2}(MODAL_\w+): \(/gm)].map(([, id = '']) => id)
  expect(ids).not.toEqual([])
  expect(ids.filter(id => !others.includes(`'${id}'`))).toEqual(unopenedModals)
})

function followFrom(start: string): Set<string> {
  const ways = new Map<string, string[]>()
  for (const { from, to } of listImports()) ways.set(from, [...(ways.get(from) ?? []), to])
  const listWays = (path: string) => {
    if (path.endsWith('.css')) return listStyleImports(path)
    return /\.tsx?$/.test(path) ? [...(ways.get(path) ?? []), ...listGathered(path)] : []
  }
  const reached = new Set([start])
  // What is added meanwhile gets its turn.
  for (const path of reached) {
    if (sourceFiles.includes(path)) for (const next of listWays(path)) reached.add(next)
  }
  return reached
}

const listStyleImports = (from: string) =>
  [...readSource(from).matchAll(/@(?:import|config) "(\.[^"]+)"/g)].map(([, to = '']) =>
    join(dirname(from), to),
  )
