import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'

/**
 * The browser keeps each address of its pages, what they store with it and what the user types, in
 * the clear. The wallet has its own history, and keeps the cookies of apps itself: it needs none of that
 * after a restart. Local storage stays.
 */
export async function forgetBrowsing(profileDirectory: string): Promise<void> {
  const pages = join(profileDirectory, 'Default')
  const names = await readdir(pages).catch(() => [])
  const paths = [
    ...names
      .filter(name => /^(Cookies|History|Sessions|Web Data)/.test(name))
      .map(name => join(pages, name)),
    join(pages, 'Network', 'Cookies'), // on some systems
    join(profileDirectory, 'segmentation_platform'),
  ]
  // Processes of the last browser may still write there.
  const options = { recursive: true, force: true, maxRetries: 5 }
  await Promise.all(paths.map(path => rm(path, options)))
  await forbidFormHistory(pages)
}

/** Otherwise names of accounts and contacts would be offered again, and stand on the disk. */
async function forbidFormHistory(pages: string): Promise<void> {
  const path = join(pages, 'Preferences')
  const preferences = await readPreferences(path)
  const autofill = { ...preferences.autofill, profile_enabled: false, credit_card_enabled: false }
  await mkdir(pages, { recursive: true })
  await writeFile(path, JSON.stringify({ ...preferences, autofill }))
}

async function readPreferences(path: string): Promise<{ autofill?: object }> {
  try {
    return JSON.parse(await readFile(path, 'utf8'))
  } catch {
    return {} // a new profile, or one that the browser would begin anew too
  }
}
