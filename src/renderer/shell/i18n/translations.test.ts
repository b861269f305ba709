import { readdirSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { i18n, translate } from './translations.ts'

it('reads flat keys, and falls back to English', async () => {
  expect(translate('common.cancel')).toBe('Cancel')
  await i18n.changeLanguage('fr')
  expect(i18n.language).toBe('fr')
  expect(translate('common.cancel')).toBe('Cancel')
})

// A key without a text would stand on the screen itself. Lists of keys end with one that has a text.
it('has every text that the code names', () => {
  const places =
    /\bt\((?!\[)([^(),]*)(?=[(),])(?!, \{ defaultValue)|(?:Key=|Key: )(["'][^"']+["'])/g
  const keys = readSources(/^(renderer|design)/)
    .flatMap(source => [...source.matchAll(places)].map(place => place[1] ?? place[2] ?? ''))
    .flatMap(place => [...place.matchAll(/["'`](\w+\.[^"'`$]*\$?)/g)].map(([, key = '']) => key))
  expect(keys.length).toBeGreaterThan(500)
  expect(keys.filter(key => !hasText(key))).toEqual([])
})

const known = Object.keys(i18n.getResourceBundle('en', 'app'))

/** `a.b`, `a.c` with a count, or `a.$` for what begins like this. */
function hasText(key: string): boolean {
  if (key.endsWith('$')) return known.some(other => other.startsWith(key.slice(0, -1)))
  return i18n.exists(key) || i18n.exists(key, { count: 2 })
}

// Without a text of its own, an error says only that something went wrong.
it('has a text for every error that users meet', () => {
  const definition = /defineError(?:<[^(]*>)?\(\s*'(\w+)'/g
  const names = readSources(
    /^(renderer|design|coins|core\/(network|generic-bridge|errors\/(coin|device)))/,
  ).flatMap(source => [...source.matchAll(definition)].map(([, name]) => name))
  expect(names.length).toBeGreaterThan(50)
  expect(names.filter(name => !i18n.exists(`errors.${name}.title`))).toEqual([])
})

function readSources(folders: RegExp): string[] {
  return readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter(path => folders.test(path) && /(?<!\.(test|gallery|bench))\.tsx?$/.test(path))
    .map(path => readFileSync(`src/${path}`, 'utf8'))
}
