import { parseSync } from 'vite'
import { toAscii } from './to-ascii.mjs'

/** @typedef {import('vite').Rolldown.OutputBundle} Bundle */
/** @typedef {import('vite').Rolldown.OutputChunk} Chunk */

/**
 * Makes a classic script of the first page's module. Only for such scripts the browser takes compiled code
 * from the wallet, see `desktop/browser/compiled-script.ts`. What loads later are modules: a small one with
 * the old name hands them what the script holds, as it was at the end of the script.
 * @type {import('vite').Plugin}
 */
export const firstScript = {
  name: 'first-script',
  generateBundle: {
    order: 'post',
    handler(_options, bundle) {
      const page = bundle['index.html']
      const module = Object.values(bundle).find(({ name }) => name === 'first-page')
      if (page?.type !== 'asset' || module?.type !== 'chunk')
        throw new Error('No first page was built')
      const fileName = module.fileName.replace('first-page', 'first-script')
      this.emitFile({ type: 'asset', fileName, source: toScript(module, bundle) })
      module.code = lendExports(module)
      page.source = String(page.source)
        .replaceAll(/\s*<script type="module".*<\/script>/g, '')
        .replace('</head>', `  <script defer src="/${fileName}"></script>\n  </head>`)
    },
  },
}

/**
 * The script runs once more in a frame, see `desktop/browser/compiled-script.ts`, and does nothing there.
 * @param {Chunk} module
 * @param {Bundle} bundle
 */
function toScript(module, bundle) {
  // The browser reads a file sooner that has only ASCII characters.
  return toAscii(`'use strict';if(window===top)window.firstPage=${toExpression(module, bundle)}`)
}

/**
 * A call that runs the module and returns what it exports.
 * @param {Chunk} module
 * @param {Bundle} bundle
 * @returns {string}
 */
function toExpression({ fileName, code }, bundle) {
  const { staticImports, staticExports, importMetas } = parseSync(fileName, code).module
  /** @type {string[]} */
  const names = []
  /** @type {string[]} */
  const values = []
  for (const { entries, moduleRequest } of staticImports) {
    const imported = bundle[`assets/${moduleRequest.value.replace('./', '')}`]
    // It runs a second time for what loads later: only the bundler's own helpers may.
    if (imported?.type !== 'chunk' || imported.name !== 'rolldown-runtime')
      throw new Error(`${fileName} imports ${moduleRequest.value}`)
    names.push(
      `{${entries.map(({ importName, localName }) => `${importName.name}:${localName.value}`)}}`,
    )
    values.push(toExpression(imported, bundle))
  }
  const exported = staticExports.flatMap(({ entries }) =>
    entries.map(({ exportName, localName }) => `${exportName.name}:${localName.name}`),
  )
  const body = replaceParts(code, [
    ...[...staticImports, ...staticExports].map(part => ({ ...part, text: '' })),
    ...importMetas.map(part => ({ ...part, text: '({url:location.href})' })),
  ])
  return `((${names})=>{${body};return{${exported}}})(${values})`
}

/**
 * @param {string} code
 * @param {{ start: number, end: number, text: string }[]} parts
 */
function replaceParts(code, parts) {
  let rest = code
  for (const { start, end, text } of parts.sort((a, b) => b.start - a.start)) {
    rest = rest.slice(0, start) + text + rest.slice(end)
  }
  return rest
}

/** @param {Chunk} module */
function lendExports({ exports }) {
  const names = exports.map((name, index) => [name, `_${index}`])
  const taken = names.map(([name, local]) => `${name}:${local}`)
  const lent = names.map(([name, local]) => `${local} as ${name}`)
  return `const{${taken}}=window.firstPage;export{${lent}}`
}
