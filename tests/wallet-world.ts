import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Database } from '#main/database/database.ts'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import type { StoredAccount } from '#sandbox/wallets.ts'
import { type RunningWallet, startWallet } from './running-wallet.ts'

/** Services, a device and a data directory of one test's own. */
export type WalletWorld = {
  sandbox: Sandbox
  dataDirectory: string
  /** Sets the wallet up, with these accounts. Before it starts: a page stores its own on its way out. */
  setUp(accounts?: StoredAccount[], settings?: object): Promise<void>
  /** Starts the wallet, again when it was killed or closed. */
  start(): Promise<RunningWallet>
  end(): Promise<void>
}

/** Someone whom the wallet has nothing to ask. */
const answered = {
  hasCompletedOnboarding: true,
  analyticsOptInPromptAnswered: true,
  analyticsConsentRecord: {
    consentDate: '2026-01-01T00:00:00.000Z',
    privacyPolicyVersion: '1.0',
  },
}

export async function createWorld(
  settings: Record<string, string> = {},
  /** Of another world, whose device and services this one shares. */
  shared?: Sandbox,
): Promise<WalletWorld> {
  const sandbox = shared ?? (await startSandbox())
  // With them, each first start would begin with the question of consent.
  const { ENGAGEMENT_CLIENT: _cards, ...services } = sandbox.settings
  const dataDirectory = await mkdtemp(join(tmpdir(), 'wallet-'))
  let wallet: RunningWallet | undefined
  return {
    sandbox,
    dataDirectory,
    setUp: async (accounts = [], settings) => {
      const database = new Database({ directory: dataDirectory })
      await database.setKey('app', 'accounts', accounts)
      await database.setKey('app', 'settings', { ...answered, ...settings })
    },
    start: async () => {
      wallet = await startWallet({
        dataDirectory,
        settings: { ...services, ...settings },
      })
      return wallet
    },
    end: async () => {
      await wallet?.close()
      if (!shared) {
        sandbox.device.unplug() // it may still wait for an answer
        await sandbox.stop()
      }
      await rm(dataDirectory, { recursive: true, force: true, maxRetries: 5 })
    },
  }
}
