import { spawn } from 'node:child_process'
import { createInterface } from 'node:readline'

/**
 * Starts the built sandbox. Its first line tells the settings that point the wallet to it.
 * @returns {Promise<{ settings: Record<string, string>, stop(): void }>}
 */
export function startSandboxProcess() {
  return new Promise((resolve, reject) => {
    const child = spawn(process.execPath, ['dist/sandbox/main.js'], {
      stdio: ['ignore', 'pipe', 'inherit'],
    })
    child.once('error', reject)
    child.once('exit', code => reject(new Error(`The sandbox ended at once with code ${code}`)))
    createInterface(child.stdout).once('line', line =>
      resolve({ settings: JSON.parse(line), stop: () => child.kill() }),
    )
  })
}
