import { delay as wait } from '#core/async/retry.ts'
import type { ZcashAccount } from '../account.ts'

const ANSWER_TIME = 500
const ADDRESS =
  'u1ddnjsdcpm36r6aq79n3s68shjweksnmwtdltrh046s8m6xcws9ygyawalxx8n6hg6vegk0wh8zjnafxgh6msppjsljvyt0ynece3lvm0'

/** Stands for the device and the native library in runs that have neither. */
export const mockKeys = {
  async getFullViewingKey({ privateInfo }: ZcashAccount, path: string) {
    await wait(ANSWER_TIME)
    return { viewKey: privateInfo?.ufvk ?? 'uview1mock', path }
  },
  async getShieldedAddress({ privateInfo }: ZcashAccount) {
    await wait(ANSWER_TIME)
    return { address: privateInfo?.shieldedAddress ?? ADDRESS }
  },
  deriveShieldedAddress: async () => ADDRESS,
}
