/** What each part of `src/` may import besides itself. */
export const allowedParts: Record<string, string[]> = {
  desktop: [],
  'bridge-scripts': [],
  core: [],
  main: ['desktop', 'bridge-scripts', 'core'],
  device: ['core'],
  'clear-signing': ['device', 'core'],
  coins: ['clear-signing', 'device', 'core', 'bridge-scripts'],
  packages: ['coins', 'clear-signing', 'device', 'core'],
  exchange: ['packages', 'coins', 'clear-signing', 'device', 'core'],
  'wallet-api': ['exchange', 'packages', 'coins', 'clear-signing', 'device', 'core'],
  design: ['core'],
  renderer: [
    'design',
    'wallet-api',
    'exchange',
    'packages',
    'coins',
    'clear-signing',
    'device',
    'core',
    'bridge-scripts',
  ],
}

/** Within these folders, one room imports only rooms that stand before it. */
export const folderOrder: Record<string, string[]> = {
  core: [
    'env',
    'errors',
    'log',
    'amounts',
    'collections',
    'encoding',
    'async',
    'network',
    'browser',
    'analytics',
    'device-models',
    'currencies',
    'derivation',
    'display',
    'config',
    'feature-flags',
    'identities',
    'model',
    'crypto-assets',
    'coin-modules',
    'operations',
    'accounts',
    'wallet-state',
    'account-data',
    'observability',
    'bridge-builders',
    'generic-bridge',
    'mock-bridge',
    'bridges',
    'market',
    'countervalues',
    'portfolio',
    'domain-names',
    'transactions',
    'sync',
    'post-onboarding',
  ],
  device: [
    'apdu',
    'commands',
    'transports',
    'kit',
    'device-actions',
    'signer-kit-address-book',
    'device-access',
    'signers',
    'manager',
    'connect-app',
    'intents',
    'firmware',
    'tasks',
  ],
  // contacts build on the sync between installations, and what pays on contacts
  packages: ['wallet-sync', 'contacts', 'pay'],
  'packages/wallet-sync': [
    'key-ring-protocol',
    'key-ring-sdk',
    'cloud-sync',
    'entity-wallet-sync',
    'platform-wallet-sync',
  ],
  renderer: ['shell', 'engagement', 'dev', 'screens', 'families', 'devtools', 'frame', 'start.tsx'],
  'renderer/shell': [
    // what every piece of the page may need
    'bridge',
    'errors',
    'loading',
    'i18n',
    // what the wallet knows, and how it is kept
    'store',
    'sync',
    'persistence',
    // the ways to a page, a dialog and a website
    'drawer',
    'routes',
    'modals',
    'websites',
    // what runs beside the screens
    'families',
    'monitoring',
    'remote-config',
    'restova',
    'stake-programs',
    'analytics',
    'deep-links',
    // what comes up on any screen
    'dialogs',
    'content-cards',
    'notices',
    'lock',
    'device-action',
  ],
  'renderer/screens': [
    // the device, since others ask it to confirm
    'device-intents',
    'custom-lock-screen',
    'firmware',
    // pieces that many screens show
    'balance',
    'account-actions',
    'contact-pieces',
    'card-pieces',
    'history',
    'asset-picker',
    'flow-frame',
    // whom to pay, and paying
    'wallet-sync',
    'send',
    'classic-send',
    'sign',
    'edit-transaction',
    'receive',
    // staking, on which every family's dialogs stand
    'staking',
    // embedded apps and what runs in them
    'platform',
    'swap',
    'buy-sell',
    'earn',
    'perps',
    // the first steps with a device
    'post-onboarding',
    'onboarding',
    'usb-troubleshooting',
    'sync-onboarding',
    // whole pages, which gather the others
    'manager',
    'market',
    'asset',
    'accounts',
    'contacts-page',
    'portfolio',
    'pay',
    'settings',
    'availability',
  ],
  // `norva` is for new work; `older` extends what is built with it; `wallet` shows coins on either
  design: [
    'palette.ts',
    'luminance.ts',
    'pictograms',
    'norva',
    'host',
    'older',
    'wallet',
    'gallery',
  ],
}

/** The rooms of a coin family, the same in all. What stands at a family's root is for all its rooms. */
export const familyRooms = [
  'address',
  'bytes',
  'psbt',
  'native',
  'node',
  'engine',
  'build',
  'fees',
  'staking',
  'history',
  'device-app',
  'transaction',
  'onboarding',
  'coin-api',
  'bridge',
  'signing',
  'testing',
]

/** One folder for each coin family. A family sees its own folder and none of the others. */
export const familyParts = ['coins', 'renderer/families']

/** Families that build on another one. */
export const familiesBuiltOn: Record<string, string[]> = { celo: ['evm'], zcash: ['bitcoin'] }

/** They gather what the rooms bring, so that a room that read them would import itself. */
const registries = [
  'renderer/shell/routes/route-table.ts',
  'renderer/shell/modals/modal-registry.ts',
]

export type Import = { from: string; to: string; isType: boolean }

/** Why an import breaks the order; nothing when it keeps it. Paths are relative to `src/`. */
export function findBrokenRule({ from, to, isType }: Import): string | undefined {
  const [part = ''] = from.split('/')
  const [otherPart = ''] = to.split('/')

  if (!isType && registries.includes(to) && !/^renderer\/(shell|frame)\//.test(from))
    return 'only the shell and the frame read a registry'

  const family = familyOf(from)
  const otherFamily = familyOf(to)
  if (family && otherFamily && family !== otherFamily) {
    if (!familiesBuiltOn[family]?.includes(otherFamily))
      return 'a family imports only its own folder'
  }
  if (part !== otherPart) {
    if (!allowedParts[part]?.includes(otherPart)) return `${part} does not import ${otherPart}`
    const isTypeOnly = part !== 'main' && otherPart === 'bridge-scripts'
    return isTypeOnly && !isType ? 'the page takes only types from bridge-scripts' : undefined
  }
  return findBrokenOrder(from, to)
}

/** Where the two paths part, the folder's order says which of both rooms is the lower. */
function findBrokenOrder(from: string, to: string): string | undefined {
  const path = from.split('/')
  const otherPath = to.split('/')
  const depth = path.findIndex((name, index) => name !== otherPath[index])
  const folder = path.slice(0, depth).join('/')
  const [room = '', otherRoom = ''] = [path[depth], otherPath[depth]]
  const isFamily = /^coins\/[^/]+$/.test(folder)
  if (isFamily && (isFile(room) || isFile(otherRoom))) return
  const order = isFamily ? familyRooms : folderOrder[folder]
  if (!order) return
  if (!order.includes(room)) return `${folder}/${room} has no place in the order of rooms`
  if (order.indexOf(otherRoom) > order.indexOf(room)) {
    return `${folder}/${room} stands before ${folder}/${otherRoom}`
  }
}

const isFile = (name: string) => name.includes('.')

function familyOf(path: string): string | undefined {
  const part = familyParts.find(part => path.startsWith(`${part}/`))
  return part && path.slice(part.length + 1).split('/')[0]
}
