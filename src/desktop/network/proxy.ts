import { WALLET_ORIGIN } from '../wallet-origin.ts'

type Environment = Record<string, string | undefined>

/** As it stands in addresses. */
export const thisMachine = ['localhost', '127.0.0.1', '[::1]']

/**
 * Node's `fetch` knows no proxy. From here on it goes through those that the user's environment
 * names, as other programs do.
 */
export async function askThroughProxies(environment: Environment): Promise<void> {
  const httpProxy = readProxy(environment, 'http_proxy')
  const httpsProxy = readProxy(environment, 'https_proxy')
  if (!httpProxy && !httpsProxy) return
  const { EnvHttpProxyAgent, setGlobalDispatcher } = await import('undici')
  try {
    const noProxy = withoutProxy(environment, thisMachine)
    // Many proxies refuse a tunnel to any port but 443, so plain http goes without one.
    const options = { httpProxy, httpsProxy, noProxy, proxyTunnel: false }
    setGlobalDispatcher(new EnvHttpProxyAgent(options))
  } catch (error) {
    // Not the address itself: it may hold a password.
    const reason = error instanceof Error ? error.message : error
    console.warn(`The proxy that http_proxy or https_proxy names cannot be used: ${reason}`)
  }
}

/** For the browser, which must not ask a proxy for the wallet's own page. */
export function browserEnvironment(environment: Environment): Environment {
  return {
    ...environment,
    no_proxy: withoutProxy(environment, [new URL(WALLET_ORIGIN).hostname]),
  }
}

function readProxy(environment: Environment, name: string): string {
  const address = read(environment, name)
  return !address || /^\w+:\/\//.test(address) ? address : `http://${address}`
}

/** A lone "*" means everything, and must stay alone. */
function withoutProxy(environment: Environment, hosts: string[]): string {
  const list = read(environment, 'no_proxy')
  return list === '*' ? list : [...(list ? [list] : []), ...hosts].join(',')
}

function read(environment: Environment, name: string): string {
  return (environment[name] || environment[name.toUpperCase()] || '').trim()
}
