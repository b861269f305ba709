/** What each part of `src/` may import besides itself. */
export const allowedParts: Record<string, string[]> = {
  desktop: [],
  'bridge-scripts': [],
  core: [],
  main: ['desktop', 'bridge-scripts', 'core'],
  device: ['core'],
  'clear-signing': ['device', 'core'],
  coins: ['clear-signing', 'device', 'core'],
  packages: ['coins', 'clear-signing', 'device', 'core'],
  exchange: ['packages', 'coins', 'clear-signing', 'device', 'core'],
  'wallet-api': ['exchange', 'packages', 'coins', 'clear-signing', 'device', 'core'],
  design: ['core'],
  renderer: [
    ...['design', 'wallet-api', 'exchange', 'packages', 'coins', 'clear-signing', 'device', 'core'],
    ...['bridge-scripts'],
  ],
}

/** Within these parts, a folder imports only folders that stand before it. */
export const folderOrder: Record<string, string[]> = {
  core: [
    ...['env', 'errors', 'log', 'amounts', 'async', 'network', 'browser', 'analytics'],
    ...['device-models', 'currencies', 'derivation', 'display', 'config', 'feature-flags'],
    ...['identities', 'model', 'crypto-assets', 'coin-modules', 'operations', 'accounts'],
    ...['wallet-state', 'account-data', 'observability', 'bridge-builders', 'generic-bridge'],
    ...['mock-bridge', 'bridges', 'market', 'countervalues', 'portfolio', 'domain-names'],
    ...['transactions', 'sync', 'post-onboarding'],
  ],
  device: [
    ...['apdu', 'commands', 'transports', 'kit', 'device-actions', 'older-transport', 'manager'],
    ...['connect-app', 'tasks', 'firmware'],
  ],
}

/** One folder for each coin family. A family sees its own folder and none of the others. */
export const familyParts = ['coins', 'renderer/families']

/** Families that build on another one: `celo: ['evm']`. */
export const familiesBuiltOn: Record<string, string[]> = {}

/** They gather what the rooms bring, so that a room that read them would import itself. */
const registries = ['renderer/shell/root/route-table.ts', 'renderer/shell/modals/modal-registry.ts']

export type Import = { from: string; to: string; isType: boolean }

/** Why an import breaks the order; nothing when it keeps it. Paths are relative to `src/`. */
export function findBrokenRule({ from, to, isType }: Import): string | undefined {
  const [part = '', folder = ''] = from.split('/')
  const [otherPart = '', otherFolder = ''] = to.split('/')

  if (!isType && registries.includes(to) && !from.startsWith('renderer/shell/'))
    return 'only the shell reads a registry'

  const family = familyOf(from)
  const otherFamily = familyOf(to)
  if (family && otherFamily && family !== otherFamily) {
    if (!familiesBuiltOn[family]?.includes(otherFamily))
      return 'a family imports only its own folder'
  }
  if (part !== otherPart) {
    if (!allowedParts[part]?.includes(otherPart)) return `${part} does not import ${otherPart}`
    const isTypeOnly = part === 'renderer' && otherPart === 'bridge-scripts'
    return isTypeOnly && !isType ? 'the page takes only types from bridge-scripts' : undefined
  }
  const order = folderOrder[part]
  if (!order || folder === otherFolder) return
  if (!order.includes(folder)) return `${part}/${folder} has no place in the order of folders`
  if (order.indexOf(otherFolder) > order.indexOf(folder)) {
    return `${part}/${folder} stands before ${part}/${otherFolder}`
  }
}

function familyOf(path: string): string | undefined {
  const part = familyParts.find(part => path.startsWith(`${part}/`))
  return part && path.slice(part.length + 1).split('/')[0]
}
