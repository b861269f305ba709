import { basename } from 'node:path'
import type { Dialogs, FileDialogOptions, FileFilter } from '../dialogs.ts'
import { showMessage } from './message-box.ts'
import { quoteForPowerShell, runFirstTool, type Tool } from './run-tool.ts'

type Kind = 'save' | 'open'

export const systemDialogs: Dialogs = {
  chooseSavePath: options => choosePath('save', options),
  chooseFile: options => choosePath('open', options),
  showMessage,
}

async function choosePath(kind: Kind, options: FileDialogOptions): Promise<string | undefined> {
  const tools = dialogTools[process.platform] ?? linuxDialogs
  return (await runFirstTool(tools(kind, options), 'file dialogs')) || undefined
}

const linuxDialogs = (
  kind: Kind,
  { title = '', defaultPath = '', filters = [] }: FileDialogOptions,
): Tool[] => [
  [
    'zenity',
    '--file-selection',
    ...(kind === 'save' ? ['--save', '--confirm-overwrite'] : []),
    `--title=${title}`,
    `--filename=${defaultPath}`,
    ...filters.map(filter => `--file-filter=${filter.name} | ${patterns(filter)}`),
  ],
  [
    'kdialog',
    '--title',
    title,
    kind === 'save' ? '--getsavefilename' : '--getopenfilename',
    defaultPath || '.',
    filters.map(filter => `${filter.name} (${patterns(filter)})`).join('\n'),
  ],
]

const dialogTools: Record<string, (kind: Kind, options: FileDialogOptions) => Tool[]> = {
  // The texts are arguments of the script, not part of it.
  darwin: (kind, { title = '', defaultPath = '' }) => [
    [
      'osascript',
      '-e',
      'on run {title, fileName}',
      '-e',
      kind === 'save'
        ? 'POSIX path of (choose file name with prompt title default name fileName)'
        : 'POSIX path of (choose file with prompt title)',
      '-e',
      'end run',
      title,
      basename(defaultPath),
    ],
  ],
  win32: (kind, { title = '', defaultPath = '', filters = [] }) => [
    [
      'powershell',
      '-NoProfile',
      '-STA',
      '-Command',
      [
        'Add-Type -AssemblyName System.Windows.Forms',
        `$dialog = New-Object System.Windows.Forms.${kind === 'save' ? 'Save' : 'Open'}FileDialog`,
        `$dialog.Title = ${quoteForPowerShell(title)}`,
        `$dialog.FileName = ${quoteForPowerShell(basename(defaultPath))}`,
        `$dialog.Filter = ${quoteForPowerShell(filters.map(f => `${f.name}|${patterns(f, ';')}`).join('|'))}`,
        'if ($dialog.ShowDialog() -eq "OK") { $dialog.FileName } else { exit 1 }',
      ].join('; '),
    ],
  ],
}

function patterns({ extensions }: FileFilter, separator = ' '): string {
  return extensions.map(extension => `*.${extension}`).join(separator)
}
