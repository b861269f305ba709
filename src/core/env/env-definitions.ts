import type { EnvDefinition } from './env-definition.ts'

const boolean = (value: boolean, description: string): EnvDefinition<boolean> => ({
  default: value,
  parser: raw => {
    if (typeof raw === 'boolean') return raw
    return !(raw === undefined || raw === '' || raw === '0' || raw === 'false')
  },
  description,
})

export const envDefinitions = {
  DISABLE_TRANSACTION_BROADCAST: boolean(false, 'Signed transactions are not broadcast'),
}
