import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import { JobQueue } from '#core/async/job-queue.ts'
import { parseKeyPath, withValueAt } from '#core/config/key-path.ts'
import { log } from '#core/log/log.ts'
import { removeUnfinishedWrite, writeFileAtomically } from '#desktop/system/atomic-write.ts'
import { keepAside } from './keep-aside.ts'

type Values = Record<string, unknown>

export type SettingsStore = {
  snapshot(): Values
  set(key: string, value: unknown): Promise<void>
  clear(): Promise<void>
}

/**
 * Small values that the page needs before it can ask. The file is obscured, not protected: whoever
 * has the settings has the key.
 */
export async function openSettingsStore(path: string, secret: string): Promise<SettingsStore> {
  const key = createHash('sha256').update(secret).digest()
  const jobs = new JobQueue()
  await removeUnfinishedWrite(path)
  let values = await readValues(path, key)

  const replace = (change: (values: Values) => Values) =>
    jobs.run(async () => {
      const next = change(values)
      await writeFileAtomically(path, [obscure(JSON.stringify(next), key)])
      values = next
    })

  return {
    snapshot: () => values,
    set: async (name, value) => {
      const keyPath = parseKeyPath(name)
      if (keyPath) await replace(current => withValueAt(current, keyPath, value) as Values)
    },
    clear: () => replace(() => ({})),
  }
}

async function readValues(path: string, key: Uint8Array): Promise<Values> {
  const bytes = await readFile(path).catch(error => {
    if (error.code === 'ENOENT') return undefined
    throw error
  })
  if (!bytes) return {}
  try {
    return JSON.parse(reveal(bytes, key))
  } catch {
    log(
      'store',
      `settings store damaged or written with another key, kept as ${await keepAside(path)}`,
    )
    return {}
  }
}

function obscure(text: string, key: Uint8Array): Uint8Array {
  const nonce = randomBytes(12)
  const cipher = createCipheriv('aes-256-gcm', key, nonce)
  const body = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()])
  return Buffer.concat([nonce, cipher.getAuthTag(), body])
}

function reveal(bytes: Uint8Array, key: Uint8Array): string {
  const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, 12))
  decipher.setAuthTag(bytes.subarray(12, 28))
  return decipher.update(bytes.subarray(28), undefined, 'utf8') + decipher.final('utf8')
}
