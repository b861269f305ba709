import { execFileSync } from 'node:child_process'
import { resolve } from 'node:path'
import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { build } from 'vite'
import { ownCoinMarks } from './coin-marks.mjs'
import { firstScript } from './first-script.mjs'
import { joinedTexts } from './joined-texts.mjs'
import { completeLicenses } from './licenses.mjs'

/** @typedef {import('vite').InlineConfig} Program */

const commit = readCommit()

/** Nothing where there is no git, or no history. */
function readCommit() {
  try {
    return execFileSync('git', ['rev-parse', 'HEAD'], {
      encoding: 'utf8',
      stdio: ['ignore', 'pipe', 'ignore'],
    }).trim()
  } catch {
    return ''
  }
}

/**
 * Some chain libraries expect it, as in Node. Who names it imports it: there is no global.
 * @type {NonNullable<import('vite').Rolldown.InputOptions['transform']>}
 */
export const nodeNames = { inject: { Buffer: ['buffer/', 'Buffer'] } }

/**
 * Nothing to mend: packages whose files import each other, what the first page takes in on purpose, and a
 * machine that is busy.
 */
const idleNews = ['INEFFECTIVE_CHUNK_OPTIMIZATION', 'INEFFECTIVE_DYNAMIC_IMPORT', 'PLUGIN_TIMINGS']

/** @type {Program} */
const page = {
  root: 'src/renderer',
  plugins: [react(), tailwind(), ownCoinMarks, joinedTexts, firstScript],
  resolve: { alias: { 'poseidon-lite': resolve('src/coins/aptos/no-poseidon.ts') } },
  build: {
    outDir: '../../dist/renderer',
    // The page runs in the system's Chromium, whose age is not known.
    target: 'chrome120',
    license: { fileName: 'licenses.md' },
    modulePreload: { polyfill: false }, // the browser is younger
    rolldownOptions: {
      transform: nodeNames,
      output: {
        // Almost every start shows the portfolio: one file with all that it needs is there sooner than
        // fifty. Most wallets have accounts of Bitcoin, which are read before the first picture. The
        // lower sections run right after it.
        codeSplitting: {
          groups: [
            {
              name: 'first-page',
              test: /\/(renderer\/start|portfolio-page|lower-sections|bitcoin\/engine\/stored-wallet-account)\.tsx?$/,
            },
          ],
        },
      },
    },
  },
}

/** Builds the page, the main process and the sandbox into `dist/`. */
export async function buildAll() {
  await Promise.all([
    buildProgram(page).then(() => completeLicenses('dist/renderer/licenses.md')),
    buildProgram(nodeProgram('src/main/start/main.ts', 'dist/main', mainScript)),
    buildProgram(nodeProgram('sandbox/main.ts', 'dist/sandbox')),
  ])
}

export async function buildBenches() {
  await buildProgram(nodeProgram('scripts/bench/run-benches.ts', 'dist/bench'))
}

/**
 * Node starts a script some milliseconds sooner than a module.
 * @type {import('vite').Rolldown.OutputOptions}
 */
const mainScript = { entryFileNames: 'main.cjs', format: 'cjs' }

/** What takes pictures of the running application. */
export async function buildAppPicture() {
  await buildProgram(nodeProgram('tests/app-picture.ts', 'dist/app-picture'))
}

/**
 * What runs in Node. Packages stay outside: they are installed beside the program. Only the one that each
 * start needs comes along, since Node takes ten milliseconds to find it.
 * @param {string} entry
 * @param {string} outDir
 * @param {import('vite').Rolldown.OutputOptions} output
 * @returns {Program}
 */
function nodeProgram(entry, outDir, output = { entryFileNames: 'main.js' }) {
  return {
    build: { ssr: entry, outDir, target: 'node20', rolldownOptions: { output } },
    ssr: { noExternal: ['@scure/bip39'] },
  }
}

/** @param {Program} program */
async function buildProgram(program) {
  await build({
    ...program,
    configFile: false,
    logLevel: 'warn',
    define: { 'import.meta.env.GIT_COMMIT': JSON.stringify(commit) },
    build: {
      ...program.build,
      rolldownOptions: {
        ...program.build?.rolldownOptions,
        onLog: (level, log, handle) => !idleNews.includes(log.code ?? '') && handle(level, log),
      },
      emptyOutDir: true,
      reportCompressedSize: false,
      chunkSizeWarningLimit: Infinity,
    },
  })
}
