import { readFile, writeFile } from 'node:fs/promises'

/** What was copied: the list of bundled packages lacks it. */
const copied = {
  '@fontsource/inter': 'node_modules/@fontsource/inter/LICENSE',
  '@fontsource/jetbrains-mono': 'node_modules/@fontsource/jetbrains-mono/LICENSE',
  'Lucide, many icons': 'src/design/pictograms/LICENSE',
}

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
  const ofCopied = Object.entries(copied).map(
    async ([name, place]) => `\n## ${name}\n\n${await readFile(place, 'utf8')}`,
  )
  await writeFile(path, [head, ...complete, ...(await Promise.all(ofCopied))].join(''))
}
