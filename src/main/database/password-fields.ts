import { DBWrongPassword } from './database-errors.ts'
import { APP_NAMESPACE, ENCRYPTED_KEYS, SECRET_KEYS } from './database-keys.ts'
import { type FieldKey, fieldKeyOf, isSealed, saltOf, seal, unseal } from './field-encryption.ts'
import type { StoredValues } from './namespace-file.ts'

/** Stands for a key without a value: a password holds for a wallet without accounts too. */
export const NOTHING = new Uint8Array()

export function isPasswordField(namespace: string, key: string): boolean {
  return namespace === APP_NAMESPACE && ENCRYPTED_KEYS.includes(key)
}

/** Whether it must not be stored in the clear. */
export function isSecret(namespace: string, key: string): boolean {
  return namespace === APP_NAMESPACE && SECRET_KEYS.includes(key)
}

/** What every version encrypts. */
const MAIN_KEYS = ['accounts', 'trustchain', 'wallet']

/**
 * Who goes back to an earlier version, which encrypts less, may change the password there or remove it.
 * The rest stays under the one before. Nobody would get in if that had to be opened, too.
 */
export function withoutLeftovers(namespace: string, values: StoredValues): StoredValues {
  const main = MAIN_KEYS.map(key => values.get(key)).find(isSealed)
  const isLeftover = (key: string, value: Uint8Array) =>
    isPasswordField(namespace, key) && isSealed(value) && (!main || saltOf(value) !== saltOf(main))
  return new Map([...values].filter(([key, value]) => !isLeftover(key, value)))
}

/** Whether a password is set. */
export function hasSealedValue(values: StoredValues): boolean {
  return ENCRYPTED_KEYS.some(key => isSealed(values.get(key)))
}

/** False when an earlier version, which encrypted less, wrote some of them. */
export function isWhollySealed(values: StoredValues): boolean {
  return ENCRYPTED_KEYS.every(key => isSealed(values.get(key)))
}

export function sealValues(plain: StoredValues, fieldKey: FieldKey): StoredValues {
  const sealed = ENCRYPTED_KEYS.map(
    key => [key, seal(fieldKey, key, plain.get(key) ?? NOTHING)] as const,
  )
  return new Map([...plain, ...sealed])
}

/** All values in the clear, and the key that opened them. */
export async function openValues(
  values: StoredValues,
  password: string,
): Promise<{ values: StoredValues; fieldKey: FieldKey }> {
  const plain = new Map(values)
  let fieldKey: FieldKey | undefined
  for (const key of ENCRYPTED_KEYS) {
    const stored = values.get(key)
    if (!isSealed(stored)) continue
    fieldKey ??= await fieldKeyOf(stored, password)
    const value = unseal(fieldKey, key, stored)
    if (value.length) plain.set(key, value)
    else plain.delete(key)
  }
  if (!fieldKey) throw new DBWrongPassword('no password is set')
  return { values: plain, fieldKey }
}
