import { WrongDeviceForAccount } from '#core/errors/device-errors.ts'
import type { Account } from '#core/model/account.ts'
import { aleoSigner } from '../signer.ts'

/** Asks the user on the device. The key of another account would find another balance. */
export const readViewKey = (
  { freshAddress, freshAddressPath: path, currency }: Account,
  deviceId: string,
): Promise<string> =>
  aleoSigner.context(
    deviceId,
    async signer => {
      const { address } = await signer.getAddress(path)
      if (address !== freshAddress) throw new WrongDeviceForAccount()
      return signer.getViewKey(path)
    },
    currency,
  )
