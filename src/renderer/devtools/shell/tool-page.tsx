import { Tag } from '#design/norva/media/tag.tsx'
import type { ListedTool } from './tool-groups.ts'

export function ToolPage({ tool, onClose }: { tool: ListedTool; onClose(): void }) {
  const { id, label, category, desc, owner, Panel } = tool
  return (
    <div className="flex flex-col gap-24">
      <header className="flex items-start justify-between gap-16">
        <div className="flex flex-col items-start gap-4">
          <button
            type="button"
            onClick={onClose}
            className="cursor-pointer rounded-xs body-3 text-muted outline-focus hover:underline focus-visible:outline-2"
          >
            {category} / {id}
          </button>
          <h1 className="heading-3-semi-bold">{label}</h1>
          {desc && <p className="body-2 text-muted">{desc}</p>}
        </div>
        {owner && <Tag size="sm" appearance="gray" label={owner} />}
      </header>
      <Panel />
    </div>
  )
}
