import { getEnv } from '#core/env/env.ts'
import type { RouteEntries } from '#renderer/shell/routes/route-table.ts'

/** A variable comes from a terminal, never from a click, a link or a file. */
export const routes = {
  '/devtools': () =>
    getEnv('DEVELOPER_TOOLS')
      ? import('#renderer/devtools/shell/devtools-page.tsx')
      : import('#renderer/devtools/shell/closed-page.tsx'),
} satisfies RouteEntries
