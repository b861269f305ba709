import { readFile, writeFile } from 'node:fs/promises'

/** They are copied as they are, so the list of bundled packages lacks them. */
const fonts = ['@fontsource/inter', '@fontsource/jetbrains-mono']

/** Some packages only name their license. The text is the same in another package. */
const places = {
  'Apache-2.0': 'node_modules/typescript/LICENSE',
  MIT: 'node_modules/react/LICENSE',
  'MPL-2.0': 'node_modules/lightningcss/LICENSE',
}

/**
 * Adds to the list that the build has written what it could not find.
 * @param {string} path
 */
export async function completeLicenses(path) {
  const texts = await Promise.all(
    Object.entries(places).map(async ([name, place]) => ({
      name,
      // Whose copyright it is, only the package itself could say.
      text: (await readFile(place, 'utf8')).replace(/^MIT License.*?(?=Permission)/s, ''),
    })),
  )
  const [head = '', ...packages] = (await readFile(path, 'utf8')).split(/^(?=## )/m)
  const complete = packages.map(section => {
    const isBare = !section.trim().includes('\n')
    const known = isBare && texts.find(({ name }) => section.includes(name))
    return known ? `${section.trim()}\n\n${known.text.trim()}\n\n` : section
  })
  const ofFonts = fonts.map(
    async name => `\n## ${name}\n\n${await readFile(`node_modules/${name}/LICENSE`, 'utf8')}`,
  )
  await writeFile(path, [head, ...complete, ...(await Promise.all(ofFonts))].join(''))
}
