import { type Category, categories, type Tool } from '#renderer/dev/tool.ts'

export type ListedTool = Tool & { id: string }
export type ToolGroup = { category: Category; tools: ListedTool[] }

export function groupTools(tools: readonly ListedTool[]): ToolGroup[] {
  return categories
    .map(category => ({ category, tools: tools.filter(tool => tool.category === category) }))
    .filter(({ tools }) => tools.length > 0)
}

/** Finds tools by their name and their team. */
export function searchTools(tools: readonly ListedTool[], search: string): ListedTool[] {
  const query = search.trim().toLowerCase()
  return tools.filter(({ label, owner = '' }) =>
    [label, owner].some(text => text.toLowerCase().includes(query)),
  )
}
