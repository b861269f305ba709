import { spawn } from 'node:child_process'
import type { Tool } from './run-tool.ts'

// Each of these holds the screen until its input ends. It ends with this process, at the latest.
const tools: Record<string, Tool> = {
  darwin: ['caffeinate', '-d', 'cat'],
  linux: [
    'systemd-inhibit',
    '--what=idle:sleep',
    '--who=Taliso Wallet',
    '--why=The device must not be interrupted',
    'cat',
  ],
  win32: [
    'powershell',
    '-NoProfile',
    '-Command',
    [
      `Add-Type -Name Power -Namespace Native -MemberDefinition '[DllImport("kernel32.dll")] public static extern uint SetThreadExecutionState(uint flags);'`,
      '[Native.Power]::SetThreadExecutionState(2147483651)', // continuous, system, display
      '[Console]::In.ReadToEnd()',
    ].join('; '),
  ],
}

/** Keeps the screen on until the returned function is called. */
export function keepAwake(): () => void {
  const [command, ...args] = tools[process.platform] ?? []
  if (!command) return () => {}
  const holder = spawn(command, args, { stdio: ['pipe', 'ignore', 'ignore'] })
  const warn = (error: Error) => console.warn(`The screen may go dark: ${error.message}`)
  holder.on('error', warn)
  holder.stdin.on('error', warn)
  return () => {
    holder.stdin.end()
  }
}
