import { installBrowser } from './browser.mjs'
import { checkNode } from './check-node.mjs'
import { installPackages } from './packages.mjs'

/** All that a fresh clone needs on a new machine. Does nothing when it is all there. */
export async function setUp() {
  await runAll([() => checkNode()])
  await runAll([installPackages, installBrowser])
}

/**
 * Side by side. Each comes to its end, whatever becomes of the others: an installation of the system's
 * packages must not be cut off half-way.
 * @param {(() => unknown)[]} jobs
 */
async function runAll(jobs) {
  const results = await Promise.allSettled(jobs.map(async job => job()))
  const failures = results.flatMap(result => (result.status === 'rejected' ? [result.reason] : []))
  for (const error of failures) console.error(error instanceof Error ? error.message : error)
  if (failures.length > 0) process.exit(1)
}
