import { getEnv } from '#core/env/env.ts'
import { fetchAnywhere } from '#core/network/fetch-anywhere.ts'
import type { NetworkTest } from '#renderer/screens/settings/help/network-troubleshoot-table.tsx'

/** Milliseconds. */
const PATIENCE = 15_000

/** What the user notices first when one of them is out of reach. */
const services = {
  manager: 'MANAGER_API_BASE',
  secureChannel: 'BASE_SOCKET_URL',
  cryptoAssets: 'CAL_SERVICE_URL',
  prices: 'TALISO_COUNTERVALUES_API',
  market: 'COINGECKO_API_URL',
  explorer: 'EXPLORER',
  apps: 'KOVA_MANIFEST_API',
  swap: 'SWAP_API_BASE',
  walletSync: 'CLOUD_SYNC_API_PROD',
} as const

export function listConfiguredServices(): { name: string; url: string }[] {
  return Object.entries(services).flatMap(([name, variable]) => {
    const url = getEnv(variable)
    return url ? [{ name, url }] : []
  })
}

/** Any answer will do, also one that refuses the question: it came through. */
export async function askService(url: string): Promise<Pick<NetworkTest, 'status' | 'error'>> {
  try {
    await (url.startsWith('ws') ? openSocket(url) : fetchAnything(url))
    return { status: 'success' }
  } catch (error) {
    return { status: 'error', error: error instanceof Error ? error.message : String(error) }
  }
}

async function fetchAnything(url: string): Promise<void> {
  const signal = AbortSignal.timeout(PATIENCE)
  const response = await fetchAnywhere(url, { cache: 'no-store', signal })
  await response.body?.cancel()
}

function openSocket(url: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const socket = new WebSocket(url)
    const timer = setTimeout(() => end(() => reject(new Error('Timed out'))), PATIENCE)
    const end = (settle: () => void) => {
      clearTimeout(timer)
      socket.close()
      settle()
    }
    socket.onopen = () => end(resolve)
    socket.onerror = () => end(() => reject(new Error('The connection was refused')))
  })
}
