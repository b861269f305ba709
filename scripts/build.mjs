import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { build } from 'vite'

/** @typedef {import('vite').InlineConfig} Program */

/** Almost every start shows it. */
const firstPage = 'src/renderer/screens/portfolio/page/portfolio-page.tsx'

/**
 * Loads the first page's code while the browser still reads the program that asks for it.
 * @type {import('vite').Plugin}
 */
const preloadFirstPage = {
  name: 'preload-first-page',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { bundle = {}, chunk: entry }) {
      const files = new Set(entry?.imports)
      const page = Object.values(bundle).find(
        file => file.type === 'chunk' && file.facadeModuleId?.endsWith(firstPage),
      )
      if (!page) throw new Error(`${firstPage} is no page of its own`)
      const added = new Set([page.fileName])
      for (const name of added) {
        const file = bundle[name]
        if (file?.type === 'chunk') for (const used of file.imports) added.add(used)
      }
      return [...added]
        .filter(name => name !== entry?.fileName && !files.has(name))
        .map(name => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `/${name}` },
          injectTo: 'head',
        }))
    },
  },
}

/** @type {Program} */
const page = {
  root: 'src/renderer',
  plugins: [react(), tailwind(), preloadFirstPage],
  // The page runs in the system's Chromium, whose age is not known.
  build: { outDir: '../../dist/renderer', target: 'chrome120' },
}

/** Builds the page, the main process and the sandbox into `dist/`. */
export async function buildAll() {
  await Promise.all([
    buildProgram(page),
    buildProgram(nodeProgram('src/main/start/main.ts', 'dist/main')),
    buildProgram(nodeProgram('sandbox/main.ts', 'dist/sandbox')),
  ])
}

export async function buildBenches() {
  await buildProgram(nodeProgram('scripts/bench/run-benches.ts', 'dist/bench'))
}

/** What takes pictures of the running application. */
export async function buildAppPicture() {
  await buildProgram(nodeProgram('tests/app-picture.ts', 'dist/app-picture'))
}

/**
 * What runs in Node. Packages stay outside: they are installed beside the program.
 * @param {string} entry
 * @param {string} outDir
 * @returns {Program}
 */
function nodeProgram(entry, outDir) {
  const output = { entryFileNames: 'main.js' }
  return { build: { ssr: entry, outDir, target: 'node20', rolldownOptions: { output } } }
}

/** @param {Program} program */
async function buildProgram(program) {
  await build({
    ...program,
    configFile: false,
    logLevel: 'warn',
    build: {
      ...program.build,
      emptyOutDir: true,
      reportCompressedSize: false,
      chunkSizeWarningLimit: Infinity,
    },
  })
}
