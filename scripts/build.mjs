import react from '@vitejs/plugin-react'
import { build } from 'vite'

/**
 * What runs in Node. Packages stay outside: they are installed beside the program.
 * @param {string} entry
 * @param {string} outDir
 * @returns {import('vite').InlineConfig}
 */
const nodeProgram = (entry, outDir) => ({
  build: {
    ssr: entry,
    outDir,
    target: 'node20',
    rolldownOptions: { output: { entryFileNames: 'main.js' } },
  },
})

/** @type {import('vite').InlineConfig[]} */
const programs = [
  {
    root: 'src/renderer',
    plugins: [react()],
    // The page runs in the system's Chromium, whose age is not known.
    build: { outDir: '../../dist/renderer', target: 'chrome120' },
  },
  nodeProgram('src/main/start/main.ts', 'dist/main'),
  nodeProgram('sandbox/main.ts', 'dist/sandbox'),
]

/** Builds the page, the main process and the sandbox into `dist/`. */
export async function buildAll() {
  await Promise.all(
    programs.map(program =>
      build({
        ...program,
        configFile: false,
        logLevel: 'warn',
        build: { ...program.build, emptyOutDir: true, reportCompressedSize: false },
      }),
    ),
  )
}
