import { buildAll } from './build.mjs'

// In a process of its own: a build sets NODE_ENV for all that comes after it.
await buildAll()
