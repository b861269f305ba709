import { spawn } from 'node:child_process'

export type Tool = [command: string, ...args: string[]]

/** The text that the first of these tools writes which this machine has; nothing when it says no. */
export async function runFirstTool(tools: Tool[], purpose: string): Promise<string | undefined> {
  for (const [command, ...args] of tools) {
    const result = await runTool(command, args)
    if (result !== 'missing') return result.code === 0 ? result.text : undefined
  }
  const names = tools.map(([command]) => command).join(' or ')
  throw new Error(`This system has no tool for ${purpose}: install ${names}`)
}

function runTool(command: string, args: string[]) {
  return new Promise<'missing' | { code: number | null; text: string }>((resolve, reject) => {
    // No shell: what the arguments hold is never taken for a command.
    const child = spawn(command, args, { stdio: ['ignore', 'pipe', 'ignore'] })
    let text = ''
    child.stdout.on('data', chunk => {
      text += chunk
    })
    child.on('error', (error: NodeJS.ErrnoException) => {
      if (error.code === 'ENOENT') resolve('missing')
      else reject(error)
    })
    child.on('close', code => resolve({ code, text: text.replace(/\r?\n$/, '') }))
  })
}

/** A PowerShell text in which nothing is carried out. */
export function quoteForPowerShell(text: string): string {
  return `'${text.replace(/['\u2018-\u201b]/g, '$&$&')}'`
}
