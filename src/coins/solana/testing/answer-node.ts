import { vi } from 'vitest'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { TOKEN_PROGRAM_ADDRESS } from '../node/program-ids.ts'

type Answers = Record<string, (...params: never[]) => unknown>
type Accounts = Record<string, object>

const LATEST = 'EkSnNWid2cvwEVnVx9aBqawnmiCNiDgp3gUdkDPTKN1N'

export const context: CoinApiContext = {
  currencyId: 'solana',
  config: async () => ({ rpcUrls: { solana: 'http://node' } }),
  logger: () => {},
}

/** A node that knows these accounts, and answers the usual questions unless told otherwise. */
export function answerNode(accounts: Accounts = {}, answers: Answers = {}): void {
  const all: Answers = {
    getLatestBlockhash: () => ({
      context: { slot: 500 },
      value: { blockhash: LATEST, lastValidBlockHeight: 90 },
    }),
    getAccountInfo: (address: string) => ({ value: accounts[address] ?? null }),
    getBalance: (address: string) => ({
      value: (accounts[address] as { lamports?: number } | undefined)?.lamports ?? 0,
    }),
    getMinimumBalanceForRentExemption: (size: number) => 1000 + size,
    getStakeMinimumDelegation: () => ({ value: 50 }),
    getFeeForMessage: () => ({ value: 5000 }),
    getEpochInfo: () => ({ epoch: 9 }),
    ...answers,
  }
  vi.stubGlobal('fetch', async (_url: string, { body }: RequestInit) => {
    const text = typeof body === 'string' ? body : new TextDecoder().decode(body as Uint8Array)
    const { method, params } = JSON.parse(text)
    return Response.json({ result: all[method]?.(...(params as never[])) })
  })
}

export const walletAccount = { lamports: 10_000, owner: '', data: ['', 'base64'] }

export const parsedAccount = (program: string, type: string, info: object = {}) => ({
  lamports: 2000,
  owner: TOKEN_PROGRAM_ADDRESS,
  data: { program, parsed: { type, info } },
})
