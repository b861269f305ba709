import type { Bench } from './bench.ts'

const benches = import.meta.glob<Bench>('../../{src,tests}/**/*.bench.ts', { import: 'default' })
const wanted = process.argv[2] ?? ''

const names = Object.keys(benches).filter(path => path.includes(wanted))
if (names.length === 0) {
  console.error(`No bench is called "${wanted}". There are:`, Object.keys(benches).join('\n'))
  process.exit(1)
}

for (const name of names) {
  try {
    const run = await benches[name]?.()
    await run?.()
  } catch (error) {
    console.error(`✗ ${name} failed:`, error)
    process.exitCode = 1
  }
}
process.exit()
