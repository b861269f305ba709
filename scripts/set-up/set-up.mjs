import { installBrowser } from './browser.mjs'
import { installPackages } from './packages.mjs'

/** All that a fresh clone needs on a new machine. Does nothing when it is all there. */
export async function setUp() {
  try {
    await installPackages()
    await installBrowser()
  } catch (error) {
    console.error(error instanceof Error ? error.message : error)
    process.exit(1)
  }
}
