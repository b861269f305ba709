import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { listGathered, listImports, readSource, sourceFiles } from './source-imports.ts'

/** What runs, or is named by the build. */
const starts = [
  'renderer/start.tsx',
  'main/start/main.ts',
  'main/start/zcash-utility.ts',
  'coins/aptos/no-poseidon.ts',
]

/** What no part of the wallet calls yet, by what it is there for. An entry goes when something does. */
const offered = {
  'Writes amounts of services that know currencies only by their codes': [
    'core/display/display-amount.ts',
  ],
  'Tells colours apart by their hue': ['design/norva/charts/hex-to-hsl.ts'],
  'Reads what providers offer for a swap, for a form of the wallet’s own': [
    'exchange/quotes/quote-errors.ts',
    'exchange/types/quote-codes.ts',
  ],
  'Finds the entry for an exchange in a list that goes by currency': ['exchange/currency-entry.ts'],
  'The payment card’s own log, for whoever wants to listen': [
    'packages/pay/platform-pay-analytics/pay-log.ts',
  ],
  'Signs in to another service with the key ring': [
    'packages/wallet-sync/key-ring-sdk/auth/trustchain-broker.ts',
  ],
  'The app’s side of the interface, for those who write embedded apps': [
    'wallet-api/sdk/families.ts',
    'wallet-api/sdk/mock.ts',
    'wallet-api/transports/device-transport.ts',
    'wallet-api/transports/web-socket-transport.ts',
    'wallet-api/transports/window-message-transport.ts',
  ],
  'Reads from a Solana node whom a message names by a place in a lookup table': [
    'coins/solana/device-app/formats/lookup-tables.ts',
  ],
  'Lets another thread derive Bitcoin’s addresses (`setSecp256k1Provider`)': [
    'bridge-scripts/tweak-add-worker.ts',
  ],
  'Well-known assets, for lists of people who hold little': [
    'renderer/screens/asset/lists/placeholder-assets.ts',
  ],
  'Whether there are accounts, and anything in them, once the code of their families is there': [
    'renderer/screens/asset/lists/use-account-presence.ts',
  ],
  'The older kit’s button in the sizes of the market and the device manager': [
    'renderer/screens/market/select/sized-button.tsx',
  ],
  'Answers of the assets service, for developers who mock it': [
    'renderer/devtools/request-mocking/mock-assets-data.ts',
  ],
  'Says below which amount a payment counts as small': [
    'renderer/screens/send/flow/small-value-text.ts',
  ],
  'Brings both sides of a swap up to date': ['renderer/screens/swap/use-refresh-swap-accounts.ts'],
  'A device action for those who only want to hear what the device waits for': [
    'renderer/shell/device-action/adapters/device-action-event-mapper.ts',
  ],
  'The way out of a swap that needs another device': [
    'renderer/shell/device-action/screens/swap/change-swap-provider-button.tsx',
  ],
  'Pieces for dialogs: accounts to choose and name, a section that folds, a firmware’s progress': [
    'renderer/shell/dialogs/collapsible-section.tsx',
    'renderer/shell/dialogs/firmware-update-progress-step.tsx',
    'renderer/shell/dialogs/selectable-account-list.tsx',
    'renderer/shell/dialogs/selectable-account-row.tsx',
  ],
  'Takes out of a text what would tell whose accounts it speaks of': [
    'renderer/shell/monitoring/redact-account-ids.ts',
  ],
  'Tells when an account becomes empty, or is no longer so': [
    'renderer/shell/notices/use-balance-change-watcher.ts',
  ],
}

/** The gallery and the tests show pieces of the wallet with them. */
const standIns = [
  'core/accounts/account-fixtures.ts',
  'design/older/kit/fake-host.ts',
  'device/connect-app/plug-in-scripted-device.ts',
  'device/connect-app/sandbox-with-kit.ts',
  'device/firmware/unplugged-update.ts',
  'device/transports/scripted-device.ts',
  'main/database/crash-rounds.ts',
  'main/database/crash-writer.ts',
  'renderer/screens/balance/gallery-wallet.tsx',
  'renderer/screens/send/contacts/fake-address-book.tsx',
  'renderer/screens/send/entry/flow-at.tsx',
  'renderer/screens/send/sponsored/rent/fake-seam.ts',
  'renderer/screens/staking/made-up-family.tsx',
]

/** No service tells yet when an app loses the bridge that it was built on. */
const unopenedModals = ['MODAL_BRIDGE_SUNSET']

const isForTests = (path: string) =>
  /\.(test|bench|gallery)\.tsx?$|^design\/gallery\/|\/testing\//.test(path) ||
  standIns.includes(path)

test('something leads to every file, or says what it is offered for', () => {
  // The kit offers more than today's screens draw.
  const scenes = sourceFiles.filter(path => /^design\/.*\.gallery\.tsx$/.test(path))
  const reached = followFrom([...starts, ...scenes])
  const unreached = sourceFiles.filter(path => !isForTests(path) && !reached.has(path))
  const entries = Object.values(offered).flat()
  const covers = (entry: string, path: string) => path === entry || path.startsWith(`${entry}/`)

  const lost = unreached.filter(path => !entries.some(entry => covers(entry, path)))
  expect(lost, 'nobody uses these').toEqual([])
  const outdated = entries.filter(entry => !unreached.some(path => covers(entry, path)))
  expect(outdated, 'these are used by now, or gone').toEqual([])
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

function followFrom(starts: string[]): Set<string> {
  const ways = new Map<string, string[]>()
  for (const { from, to } of listImports()) ways.set(from, [...(ways.get(from) ?? []), to])
  const listWays = (path: string) => {
    if (path.endsWith('.css')) return listStyleImports(path)
    return /\.tsx?$/.test(path) ? [...(ways.get(path) ?? []), ...listGathered(path)] : []
  }
  const reached = new Set(starts)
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
