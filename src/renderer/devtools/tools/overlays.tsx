import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import type { Tool } from '#renderer/dev/tool.ts'
import {
  type OverlayId,
  overlays,
  showOverlay,
  useShownOverlays,
} from '#renderer/devtools/overlay-panels/shown-overlays.ts'

export const tool: Tool = {
  label: 'Overlays',
  category: 'Configuration',
  desc: 'Small tools that stay above every screen.',
  Panel: OverlaysTool,
}

function OverlaysTool() {
  const shown = useShownOverlays()
  return (
    <div className="flex flex-col gap-16">
      {(Object.keys(overlays) as OverlayId[]).map(id => (
        <ToggleRow
          key={id}
          {...overlays[id]}
          selected={shown.includes(id)}
          onChange={isOn => showOverlay(id, isOn)}
        />
      ))}
    </div>
  )
}
