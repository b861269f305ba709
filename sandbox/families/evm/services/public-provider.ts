import { JsonRpcProvider, type JsonRpcResult, Network } from 'ethers'
import type { SandboxService } from '../../../service.ts'

/** For tests: a public library that talks to a node of the sandbox, without a port between them. */
export class SandboxProvider extends JsonRpcProvider {
  private readonly node: SandboxService
  private readonly currencyId: string

  constructor(node: SandboxService, currencyId: string, chainId: number) {
    super('http://node', chainId, { staticNetwork: Network.from(chainId), cacheTimeout: -1 })
    this.node = node
    this.currencyId = currencyId
  }

  override async _send(payload: unknown): Promise<JsonRpcResult[]> {
    const url = `http://node/${this.currencyId}`
    const response = await this.node.answer(
      new Request(url, { method: 'POST', body: JSON.stringify(payload) }),
    )
    if (!response.ok) throw new Error(`HTTP ${response.status}`)
    return [await response.json()].flat()
  }
}
