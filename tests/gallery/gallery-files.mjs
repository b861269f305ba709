import { readdirSync } from 'node:fs'
import { resolve } from 'node:path'
import tailwind from '@tailwindcss/vite'
import react from '@vitejs/plugin-react'
import { build } from 'vite'
import { nodeNames } from '../../scripts/build.mjs'
import { ownCoinMarks } from '../../scripts/coin-marks.mjs'

// From where npm runs everything: a bench that shows a scene is built into another folder.
const source = resolve('src')
const root = resolve(source, 'design/gallery')
const suffix = '.gallery.tsx'

/** @type {import('vite').InlineConfig} */
export const galleryConfig = {
  configFile: false,
  root,
  plugins: [react(), tailwind(), ownCoinMarks],
}

/**
 * Builds the gallery with one scene alone, so that work in progress elsewhere cannot break it.
 * @param {string} scene its name, or as much of its path as makes it unique
 * @returns {Promise<{ scene: string, files: Map<string, string | Uint8Array> }>}
 */
export async function buildScene(scene) {
  const path = findScene(scene)
  const result = await build({
    ...galleryConfig,
    plugins: [galleryConfig.plugins, onlyScene(path)],
    logLevel: 'error',
    build: {
      write: false,
      minify: false,
      reportCompressedSize: false,
      target: 'chrome120',
      rolldownOptions: { transform: nodeNames },
    },
  })
  const { output } = /** @type {import('vite').Rolldown.RolldownOutput} */ (result)
  return {
    scene: path,
    files: new Map(
      output.map(file => [file.fileName, file.type === 'chunk' ? file.code : file.source]),
    ),
  }
}

/** @param {string} scene */
function findScene(scene) {
  const scenes = readdirSync(source, { recursive: true, encoding: 'utf8' })
    .filter(file => file.endsWith(suffix))
    .map(file => file.slice(0, -suffix.length))
  const found = scenes.filter(path => `/${path}`.endsWith(`/${scene}`))
  const [path] = found
  if (path && found.length === 1) return path
  throw new Error(`${found.length} scenes are called ${scene}. There are:\n${scenes.join('\n')}`)
}

/**
 * @param {string} path
 * @returns {import('vite').Plugin}
 */
const onlyScene = path => ({
  name: 'only-scene',
  load: {
    filter: { id: /design\/gallery\/scenes\.ts$/ },
    handler: () => `
      const load = () => import(${JSON.stringify(`${source}/${path}${suffix}`)})
      export const scenes = new Map([[${JSON.stringify(path)}, load]])`,
  },
})
