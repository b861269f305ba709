import { runFirstTool, type Tool } from './run-tool.ts'

const tools: Record<string, (target: string) => Tool> = {
  darwin: target => ['open', target],
  win32: target => ['rundll32', 'url.dll,FileProtocolHandler', target],
}

/** Opens an address or a folder with the program that the system has for it. */
export async function openWithSystem(target: string): Promise<void> {
  const tool = tools[process.platform] ?? (path => ['xdg-open', path])
  await runFirstTool([tool(target)], 'opening links and folders')
}
