import type { Bench } from './bench.ts'

const benches = import.meta.glob<Bench>('../../{src,tests}/**/*.bench.ts', { import: 'default' })
const wanted = process.argv[2] ?? ''

const names = Object.keys(benches).filter(path => path.includes(wanted))
if (names.length === 0) {
  console.error(`No bench is called "${wanted}". There are:`, Object.keys(benches).join('\n'))
  process.exit(1)
}

const rows: Record<string, object> = {}
for (const name of names) {
  const run = await benches[name]?.()
  for (const { what, ours, against, theirs } of (await run?.()) ?? []) {
    rows[what] = {
      'ours (ms)': Number(ours.toFixed(1)),
      against,
      'theirs (ms)': Number(theirs.toFixed(1)),
      ratio: Number((ours / theirs).toFixed(2)),
    }
  }
}
console.table(rows)
process.exit()
