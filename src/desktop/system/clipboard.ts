import { runFirstTool, type Tool } from './run-tool.ts'

const tools: Record<string, Tool[]> = {
  darwin: [['pbpaste']],
  win32: [['powershell', '-NoProfile', '-Command', 'Get-Clipboard -Raw']],
  linux: [
    ['wl-paste', '--no-newline'],
    ['xclip', '-selection', 'clipboard', '-out'],
    ['xsel', '--clipboard', '--output'],
  ],
}

export async function readClipboard(): Promise<string> {
  return (await runFirstTool(tools[process.platform] ?? [], 'reading the clipboard')) ?? ''
}
