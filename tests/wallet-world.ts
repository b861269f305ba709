import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { type Sandbox, startSandbox } from '#sandbox/sandbox.ts'
import { type RunningWallet, startWallet } from './running-wallet.ts'

/** Services, a device and a data directory of one test's own. */
export type WalletWorld = {
  sandbox: Sandbox
  dataDirectory: string
  /** Starts the wallet, again when it was killed or closed. */
  start(): Promise<RunningWallet>
  end(): Promise<void>
}

export async function createWorld(settings: Record<string, string> = {}): Promise<WalletWorld> {
  const sandbox = await startSandbox()
  const dataDirectory = await mkdtemp(join(tmpdir(), 'wallet-'))
  let wallet: RunningWallet | undefined
  return {
    sandbox,
    dataDirectory,
    start: async () => {
      wallet = await startWallet({
        dataDirectory,
        settings: { ...sandbox.settings, ...settings },
      })
      return wallet
    },
    end: async () => {
      await wallet?.close()
      sandbox.device.unplug() // it may still wait for an answer
      await sandbox.stop()
      await rm(dataDirectory, { recursive: true, force: true })
    },
  }
}
