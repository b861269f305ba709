// Started by the crash test, which kills it at a random moment.
import { passwordAfter } from './crash-rounds.ts'
import { Database } from './database.ts'

const [directory = '', firstRound = '1'] = process.argv.slice(2)
const database = new Database({ directory, passwordCost: 4 })
const filler = 'x'.repeat(300_000)

for (let round = Number(firstRound); ; round++) {
  const before = passwordAfter(round - 1)
  const after = passwordAfter(round)
  if (before) await database.setEncryptionKey(before)
  const writes = ['accounts', 'settings', 'trustchain'].map(key =>
    database.setKey('app', key, { round, filler }),
  )
  await Promise.all([...writes, database.setKey('other', 'round', round)])
  process.send?.({ written: round })
  await (after ? database.setEncryptionKey(after, before) : database.removeEncryptionKey(before))
  process.send?.({ protected: round })
}
