import type { Tool } from '#renderer/dev/tool.ts'
import { CardTool } from '#renderer/devtools/card/card-tool.tsx'

export const tool: Tool = {
  label: 'Card',
  category: 'Services',
  desc: 'The payment card: its session, what the issuer answers, and answers of your own.',
  Panel: CardTool,
}
