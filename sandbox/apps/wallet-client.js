/** @typedef {{ resolve(value: unknown): void, reject(error: Error): void }} Waiting */

/** @type {Map<number, Waiting>} */
const waiting = new Map()
let lastId = 0

/**
 * Asks the wallet. What it refuses is an error with the wallet's own words.
 * @param {string} method
 * @param {object} [params]
 * @returns {Promise<any>}
 */
export function ask(method, params = {}) {
  return new Promise((resolve, reject) => {
    const id = ++lastId
    waiting.set(id, { resolve, reject })
    const bridge = Object(window).WalletWebviewBridge
    bridge.postMessage(JSON.stringify({ jsonrpc: '2.0', id, method, params }))
  })
}

addEventListener('message', ({ source, data }) => {
  if (source !== parent || typeof data !== 'string') return
  const { id, result, error } = JSON.parse(data)
  const request = waiting.get(id)
  waiting.delete(id)
  if (error) request?.reject(Object.assign(new Error(error.message), error))
  else request?.resolve(result)
})

// For whoever looks into the page with the developer tools, or drives it in a test.
Object.assign(window, { ask })
