import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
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

/** @type {import('vite').BuildEnvironmentOptions} */
const builtQuickly = {
  minify: false,
  reportCompressedSize: false,
  target: 'chrome120',
  rolldownOptions: { transform: nodeNames },
}

/**
 * Builds all scenes at once, which takes little longer than one.
 * @param {string} folder
 */
export async function buildGallery(folder) {
  const outDir = resolve(folder)
  await build({
    ...galleryConfig,
    logLevel: 'error',
    build: { ...builtQuickly, outDir, emptyOutDir: true, chunkSizeWarningLimit: Infinity },
  })
}

/** @typedef {{ get(name: string): string | Uint8Array | undefined }} SceneFiles */

/**
 * Finds the scene in the gallery that `BUILT_GALLERY` names. Without one it is built alone, so that
 * work in progress elsewhere cannot break it.
 * @param {string} scene its name, or as much of its path as makes it unique
 * @returns {Promise<{ scene: string, files: SceneFiles }>}
 */
export async function buildScene(scene) {
  const path = findScene(scene)
  const gallery = process.env.BUILT_GALLERY
  if (gallery) return { scene: path, files: { get: name => readIfThere(join(gallery, name)) } }
  const result = await build({
    ...galleryConfig,
    plugins: [galleryConfig.plugins, onlyScene(path)],
    logLevel: 'error',
    build: { ...builtQuickly, write: false },
  })
  const { output } = /** @type {import('vite').Rolldown.RolldownOutput} */ (result)
  return {
    scene: path,
    files: new Map(
      output.map(file => [file.fileName, file.type === 'chunk' ? file.code : file.source]),
    ),
  }
}

/** @param {string} path */
const readIfThere = path => (existsSync(path) ? readFileSync(path) : undefined)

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
