import { readdir, readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { writeFileAtomically } from '#desktop/system/atomic-write.ts'
import { DBWrongPassword } from './database-errors.ts'
import { APP_NAMESPACE } from './database-keys.ts'
import { type FieldKey, fieldKeyOf, isSealed, seal, unseal } from './field-encryption.ts'
import { readNamespaceFile, type StoredValues, writeNamespaceFile } from './namespace-file.ts'
import { hasSealedValue, isWhollySealed, openValues, sealValues } from './password-fields.ts'

/** As far as a parser reads the file, its values; otherwise its bytes. */
type Content = StoredValues | Buffer

const damagedFile = new RegExp(`^${APP_NAMESPACE}\\.json\\.damaged-`)
/** Stands in place of a field's name where all of a file is sealed. */
const WHOLE_FILE = 'damaged file'

/**
 * Files that were set aside follow the password: `next` seals them, and without it they are in the clear
 * again. What no parser reads may be all that the user has left, and is sealed as it is. While the
 * password stays the same, only those are touched that an earlier version has left in the clear.
 */
export async function sealDamagedFiles(
  directory: string,
  password: string,
  next: FieldKey | undefined,
  { isSamePassword }: { isSamePassword: boolean },
): Promise<void> {
  const names = (await readdir(directory)).filter(name => damagedFile.test(name))
  for (const path of names.map(name => join(directory, name))) {
    const content = await readContent(path)
    if (isSamePassword && isClosed(content)) continue
    const plain = await open(content, password)
    if (plain) await write(path, plain, next)
    // The rest of it has an older password.
    else if (!isClosed(content)) await write(path, await readFile(path), next)
  }
}

async function readContent(path: string): Promise<Content> {
  try {
    return (await readNamespaceFile(path))?.values ?? new Map()
  } catch (error) {
    if (error instanceof SyntaxError) return readFile(path)
    throw error
  }
}

const isClosed = (content: Content) =>
  content instanceof Uint8Array ? isSealed(content) : isWhollySealed(content)

/** Nothing when it has another password. */
async function open(content: Content, password: string): Promise<Content | undefined> {
  try {
    if (content instanceof Uint8Array) {
      if (!isSealed(content)) return content
      return Buffer.from(unseal(await fieldKeyOf(content, password), WHOLE_FILE, content))
    }
    return hasSealedValue(content) ? (await openValues(content, password)).values : content
  } catch (error) {
    if (error instanceof DBWrongPassword) return undefined
    throw error
  }
}

async function write(path: string, plain: Content, fieldKey: FieldKey | undefined): Promise<void> {
  if (plain instanceof Uint8Array) {
    await writeFileAtomically(path, [fieldKey ? seal(fieldKey, WHOLE_FILE, plain) : plain])
  } else {
    await writeNamespaceFile(path, fieldKey ? sealValues(plain, fieldKey) : plain)
  }
}
