import { DBWrongPassword } from './database-errors.ts'
import { APP_NAMESPACE, ENCRYPTED_KEYS, SECRET_KEYS } from './database-keys.ts'
import { type FieldKey, fieldKeyOf, isSealed, seal, unseal } from './field-encryption.ts'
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
