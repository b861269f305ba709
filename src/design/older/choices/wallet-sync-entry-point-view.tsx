import { useWalletSyncEntryPoint } from '../../host/host.ts'
import type { WalletSyncEntryPointOptions } from '../../host/host-types.ts'

export type WalletSyncEntryPointViewProps = Pick<
  WalletSyncEntryPointOptions,
  'entryPoint' | 'needEligibleDevice' | 'onPress' | 'variant'
>

/** A screen's way into wallet sync, where there is one. */
export function WalletSyncEntryPointView(props: WalletSyncEntryPointViewProps) {
  const entry = useWalletSyncEntryPoint(props)
  if (!entry.shouldDisplayEntryPoint) return null
  const EntryPoint = entry.entryPointComponent
  return (
    <EntryPoint
      onPress={() => {
        entry.onClickEntryPoint()
        if (props.onPress) props.onPress()
        else entry.openDrawer()
      }}
    />
  )
}
