import { spawnSync } from 'node:child_process'
import type { Bench } from './bench.ts'

const benches = import.meta.glob<Bench>('../../{src,tests}/**/*.bench.ts', { import: 'default' })
const [node = '', script = '', wanted = ''] = process.argv

const names = Object.keys(benches).filter(path => path.includes(wanted))
if (names.length === 0) {
  console.error(`No bench is called "${wanted}". There are:`, Object.keys(benches).join('\n'))
  process.exit(1)
}

if (names.length === 1) {
  const run = await benches[names[0] ?? '']?.()
  await run?.()
  process.exit()
}

// Each in a process of its own, so that one that breaks or leaves something behind harms no other.
for (const name of names) {
  const { status } = spawnSync(node, [script, name], { stdio: 'inherit' })
  if (status === 0) continue
  console.error(`✗ ${name} failed`)
  process.exitCode = 1
}
