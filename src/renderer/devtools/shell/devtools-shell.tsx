import type { ReactNode } from 'react'
import { ErrorBoundary } from '#renderer/shell/errors/error-boundary.tsx'
import { FailedScreen } from '#renderer/shell/errors/failed-screen.tsx'
import { useOpenedTools } from './opened-tools.ts'
import { groupTools, type ListedTool } from './tool-groups.ts'
import { ToolHome } from './tool-home.tsx'
import { ToolNavigation } from './tool-navigation.tsx'
import { ToolPage } from './tool-page.tsx'

type Props = {
  tools: readonly ListedTool[]
  /** Stands below the list of tools. */
  footer?: ReactNode
  onClose?(): void
}

/** All developer tools on one page. One that fails leaves the others usable. */
export function DevtoolsShell({ tools, footer, onClose }: Props) {
  const { activeToolId, recentToolIds, open } = useOpenedTools()
  const activeTool = tools.find(({ id }) => id === activeToolId)
  const recentTools = recentToolIds.flatMap(id => tools.find(tool => tool.id === id) ?? [])
  return (
    <div data-testid="devtools" className="flex h-full flex-col gap-16 text-base select-text">
      <p className="flex items-center gap-8 rounded-sm bg-warning-transparent px-12 py-8 body-3">
        <span className="size-8 shrink-0 rounded-full bg-warning-strong" />
        Internal tools. Changes here affect only this install.
      </p>
      <div className="flex min-h-0 grow gap-24">
        <ToolNavigation
          tools={tools}
          activeTool={activeTool}
          onSelectTool={open}
          onClearTool={() => open(null)}
          footer={footer}
          onClose={onClose}
        />
        <section data-testid="devtools-content" className="min-w-0 grow overflow-y-auto pe-12">
          {activeTool ? (
            <ErrorBoundary
              key={activeTool.id}
              name={`the tool ${activeTool.id}`}
              Fallback={FailedScreen}
            >
              <ToolPage tool={activeTool} onClose={() => open(null)} />
            </ErrorBoundary>
          ) : (
            <ToolHome groups={groupTools(tools)} recentTools={recentTools} onSelectTool={open} />
          )}
        </section>
      </div>
    </div>
  )
}
