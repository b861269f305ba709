import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import {
  isWalletReorderEnabled,
  setWalletReorderEnabled,
} from '#renderer/devtools/request-mocking/card-wallets.ts'
import { isMocking, Section, useRedraw } from './blocks.tsx'

export function ReorderSection() {
  const redraw = useRedraw()
  return (
    <Section title="mock">
      <ToggleRow
        label="Allow wallet reorder"
        description={
          <span className="font-mono">PUT /v1/wallet/internal/card_linked/priority</span>
        }
        disabled={!isMocking()}
        selected={isWalletReorderEnabled()}
        onChange={isOn => {
          setWalletReorderEnabled(isOn)
          redraw()
        }}
      />
    </Section>
  )
}
