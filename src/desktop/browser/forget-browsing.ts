import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'

/**
 * The browser keeps each address of its pages, and what they store with it, in the clear. The wallet
 * has its own history, and needs none of that after a restart. Local storage and cookies stay.
 */
export async function forgetBrowsing(profileDirectory: string): Promise<void> {
  const pages = join(profileDirectory, 'Default')
  const names = await readdir(pages).catch(() => [])
  const paths = [
    ...names.filter(name => /^(History|Sessions)/.test(name)).map(name => join(pages, name)),
    join(profileDirectory, 'segmentation_platform'),
  ]
  await Promise.all(paths.map(path => rm(path, { recursive: true, force: true })))
}
