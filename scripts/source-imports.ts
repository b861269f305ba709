import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join, normalize } from 'node:path'
import type { Import } from './import-rules.ts'

/** Every file below `src/`, by its path from there. */
export const sourceFiles = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(path =>
  /\.(tsx?|css|svg)$/.test(path),
)

export const readSource = (path: string): string => readFileSync(join('src', path), 'utf8')

const importPattern =
  /^(?:import|export)\s+(type\s)?[^'"]*?from\s+'([^']+)'|^import\s+'([^']+)'|\bimport\(\s*'([^']+)',?\s*\)/gm

/** What the files name one by one. */
export function listImports(): (Import & { isRelative: boolean })[] {
  return sourceFiles
    .filter(path => /\.tsx?$/.test(path))
    .flatMap(from =>
      [...readSource(from).matchAll(importPattern)].flatMap(match => {
        const specifier = match[2] ?? match[3] ?? match[4] ?? ''
        const to = resolveImport(from, specifier)
        const isRelative = specifier.startsWith('.')
        return to ? [{ from, to, isType: Boolean(match[1]), isRelative }] : []
      }),
    )
}

function resolveImport(from: string, specifier: string): string | undefined {
  if (/^#(sandbox|tests)\//.test(specifier)) return `../${specifier.slice(1)}`
  if (specifier.startsWith('#')) return specifier.slice(1)
  if (specifier.startsWith('.')) return normalize(join(dirname(from), specifier))
}

const gatherPattern = /import\.meta\.glob[^(]*\(\s*(\[.*?\]|'[^']+')(?:,\s*\{(.*?)\})?/gs

/** What a file gathers by a pattern, without naming it. */
export function listGathered(from: string): string[] {
  return [...readSource(from).matchAll(gatherPattern)].flatMap(
    ([, patterns = '', options = '']) => {
      const [, base = '.'] = /base: '([^']+)'/.exec(options) ?? []
      return [...patterns.matchAll(/'([^!'][^']*)'/g)].flatMap(([, pattern = '']) => {
        const path = toRegExp(normalize(join(dirname(from), base, pattern)))
        return sourceFiles.filter(file => path.test(file))
      })
    },
  )
}

const wildcards: Record<string, string> = { '**/': '(.*/)?', '*': '[^/]*', '.': '\\.' }

const toRegExp = (pattern: string) =>
  new RegExp(`^${pattern.replace(/\*\*\/|\*|\./g, part => wildcards[part] ?? '')}$`)
