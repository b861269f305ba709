import type { AccountDescriptor } from './account-entries.ts'

export type AccountDataOptions = { query?: unknown; cursor?: string; signal?: AbortSignal }

/** A service or node that can answer some kinds of questions about an account. */
export type AccountDataSource = {
  id: string
  supports(kind: string, descriptor: AccountDescriptor): boolean
  read(kind: string, descriptor: AccountDescriptor, options: AccountDataOptions): Promise<unknown>
}

/** Asks the sources in their order until one answers. */
export class AccountDataRouter {
  private readonly sources: readonly AccountDataSource[]

  constructor(sources: readonly AccountDataSource[]) {
    this.sources = sources
  }

  async read(
    kind: string,
    descriptor: AccountDescriptor,
    options: AccountDataOptions = {},
  ): Promise<{ data: unknown; sourceId: string }> {
    let failure: unknown = new Error(`no source for ${kind} of ${descriptor.network}`)
    for (const source of this.sources) {
      if (!source.supports(kind, descriptor)) continue
      try {
        return { data: await source.read(kind, descriptor, options), sourceId: source.id }
      } catch (error) {
        failure = error
      }
    }
    throw failure
  }
}
