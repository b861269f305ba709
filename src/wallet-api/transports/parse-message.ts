/**
 * What a page sent, or an `Error` for a text that is no JSON. Nothing for what is no JSON-RPC: libraries
 * in a page speak with the windows around it, too.
 */
export function parseMessage(text: string): object | undefined {
  try {
    const message: unknown = JSON.parse(text)
    const isJsonRpc = typeof message === 'object' && message !== null && 'jsonrpc' in message
    return isJsonRpc ? message : undefined
  } catch (error) {
    return error as SyntaxError
  }
}
