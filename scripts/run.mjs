// `npm start`, `npm test` and `npm run bench`. Node reads this file however old it is, and not the others.
import { checkNode } from './set-up/check-node.mjs'

const [name] = process.argv.splice(2, 1)
try {
  checkNode()
  import(`./${name}.mjs`)
} catch (error) {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
}
