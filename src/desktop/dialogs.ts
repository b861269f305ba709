export type FileFilter = { name: string; extensions: string[] }

export type FileDialogOptions = { title?: string; defaultPath?: string; filters?: FileFilter[] }

export type Message = {
  title: string
  text: string
  /** The first one is what most users want. A second one declines. */
  buttons: [string, string?]
}

/** The system's own dialogs. The first two give nothing when the user cancels. */
export type Dialogs = {
  chooseSavePath(options: FileDialogOptions): Promise<string | undefined>
  chooseFile(options: FileDialogOptions): Promise<string | undefined>
  /** For what no page can say any more. Whether the user took the first button. */
  showMessage(message: Message): Promise<boolean>
}
