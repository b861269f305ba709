import type { Message } from '../dialogs.ts'
import { quoteForPowerShell, runFirstTool, type Tool } from './run-tool.ts'

/** A box of the system with one or two buttons. */
export async function showMessage(message: Message): Promise<boolean> {
  const tools = messageTools[process.platform] ?? linuxMessages
  return (await runFirstTool(tools(message), 'message boxes')) !== undefined
}

const linuxMessages = ({ title, text, buttons: [yes, no] }: Message): Tool[] => [
  [
    'zenity',
    no ? '--question' : '--error',
    '--no-markup',
    `--title=${title}`,
    `--text=${text}`,
    `--ok-label=${yes}`,
    ...(no ? [`--cancel-label=${no}`] : []),
  ],
  no
    ? ['kdialog', '--title', title, '--warningyesno', text, '--yes-label', yes, '--no-label', no]
    : ['kdialog', '--title', title, '--error', text],
  ['xmessage', '-center', '-buttons', no ? `${yes}:0,${no}:1` : `${yes}:0`, text],
]

const messageTools: Record<string, (message: Message) => Tool[]> = {
  // The texts are arguments of the script, not part of it.
  darwin: ({ title, text, buttons: [yes, no] }) => [
    [
      'osascript',
      '-e',
      'on run {heading, explanation, agree, decline}',
      '-e',
      no
        ? 'display alert heading message explanation buttons {decline, agree} default button agree cancel button decline'
        : 'display alert heading message explanation buttons {agree} default button agree',
      '-e',
      'end run',
      title,
      text,
      yes,
      no ?? '',
    ],
  ],
  // The names of its buttons are fixed.
  win32: ({ title, text, buttons: [, no] }) => [
    [
      'powershell',
      '-NoProfile',
      '-STA',
      '-Command',
      [
        'Add-Type -AssemblyName System.Windows.Forms',
        `$answer = [System.Windows.Forms.MessageBox]::Show(${quoteForPowerShell(text)}, ${quoteForPowerShell(title)}, "${no ? 'RetryCancel' : 'OK'}", "Warning")`,
        'if ($answer -eq "Cancel") { exit 1 }',
      ].join('; '),
    ],
  ],
}
