/**
 * Where the way back leads from a provider to which the buy and sell app has sent the user. It outlives
 * the page: providers may load the window anew.
 */
export type ReturnMemory = {
  /** The app to which the user was sent. */
  manifestId: string
  /** "buy" or "sell", for example. */
  flowName: string
  /** "compare_providers" or "card". */
  lastScreen: string
}

const keys: Record<keyof ReturnMemory, string> = {
  manifestId: 'manifest-id',
  flowName: 'flow-name',
  lastScreen: 'last-screen',
}

export function rememberReturn(memory: Partial<ReturnMemory>): void {
  for (const [name, value] of Object.entries(memory)) {
    localStorage.setItem(keys[name as keyof ReturnMemory], value)
  }
}

/** Nothing for an app to which the user has come in another way. */
export function readReturn(appId: string): Partial<ReturnMemory> {
  if (localStorage.getItem(keys.manifestId) !== appId) return {}
  const entries = Object.entries(keys).map(([name, key]) => [name, localStorage.getItem(key)])
  return Object.fromEntries(entries.filter(([, value]) => value !== null))
}

/** Once the user is back. */
export function forgetReturn(): void {
  localStorage.removeItem(keys.manifestId)
  localStorage.removeItem(keys.lastScreen)
}
