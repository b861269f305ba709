export type FileFilter = { name: string; extensions: string[] }

export type FileDialogOptions = { title?: string; defaultPath?: string; filters?: FileFilter[] }

/** The system's own dialogs. Both give nothing when the user cancels. */
export type Dialogs = {
  chooseSavePath(options: FileDialogOptions): Promise<string | undefined>
  chooseFile(options: FileDialogOptions): Promise<string | undefined>
}
