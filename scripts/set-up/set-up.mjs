import { installBrowser } from './browser.mjs'
import { installPackages } from './packages.mjs'

/** All that a fresh clone needs on a new machine. Does nothing when it is all there. */
export async function setUp() {
  // Each comes to its end, whatever becomes of the other: an installation of the system's packages must
  // not be cut off half-way.
  const results = await Promise.allSettled([installPackages(), installBrowser()])
  const failures = results.flatMap(result => (result.status === 'rejected' ? [result.reason] : []))
  for (const error of failures) console.error(error instanceof Error ? error.message : error)
  if (failures.length > 0) process.exit(1)
}
