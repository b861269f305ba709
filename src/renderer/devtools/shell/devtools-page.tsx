import { useNavigate } from 'react-router'
import type { Tool } from '#renderer/dev/tool.ts'
import { HubFooter } from '#renderer/devtools/hub/hub-footer.tsx'
import { DevtoolsShell } from './devtools-shell.tsx'

const files = import.meta.glob<{ tool: Tool }>('../tools/*.tsx', { eager: true })

const tools = Object.entries(files).map(([path, { tool }]) => ({
  id: path.replace(/^.*\/|\.tsx$/g, ''),
  ...tool,
}))

export default function DevtoolsPage() {
  const navigate = useNavigate()
  return <DevtoolsShell tools={tools} footer={<HubFooter />} onClose={() => navigate('/')} />
}
