import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import {
  TrustchainMembersChanged,
  TrustchainNotAllowed,
} from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { useWalletSyncFlows } from '../flows/use-wallet-sync-flows.ts'
import type { WalletSyncStep } from '../flows/wallet-sync-flows.ts'
import { DeviceWork, useDeviceWork } from '../pieces/device-work.tsx'
import { useWalletSync } from '../service/use-wallet-sync.ts'

type Props = {
  instance: TrustchainMember | null
  /** Who stood in the list when the user chose. */
  listed: readonly TrustchainMember[]
  device: Device | null
}

export function DeleteInstanceWithTrustchainStep({ instance, listed, device }: Props) {
  const removal = useRemoveMember({ device, member: instance, listed })
  return <DeviceWork {...removal} device={device} />
}

type Removal = { device: Device | null; member: TrustchainMember | null } & Pick<Props, 'listed'>

export function useRemoveMember({ device, member, listed }: Removal) {
  const getWalletSync = useWalletSync()
  const { goOnFrom } = useWalletSyncFlows()
  const leadTo = (step: WalletSyncStep) =>
    goOnFrom('DeleteInstanceWithTrustChain', { flow: 'ManageInstances', step })

  const work = useDeviceWork(async callbacks => {
    if (!member) return leadTo('SynchronizedInstances')
    if (!device) return leadTo('DeviceActionInstance')
    try {
      const listedIds = listed.map(({ id }) => id)
      await getWalletSync().removeMember(device.deviceId, member, callbacks, listedIds)
      leadTo('InstanceSuccesfullyDeleted')
    } catch (error) {
      if (isErrorNamed(error, TrustchainNotAllowed.name)) return leadTo('UnsecuredTaliso')
      if (isErrorNamed(error, TrustchainMembersChanged.name)) return leadTo('InstanceErrorDeletion')
      throw error
    }
  })
  return { ...work, onRetry: () => leadTo('DeviceActionInstance') }
}
