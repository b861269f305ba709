import { type Drawing, placeholder } from '../drawing.ts'

export const actionDrawings = {
  AppsAdd: placeholder,
  Check: placeholder,
  CheckmarkCircle: placeholder,
  Copy: placeholder,
  DeleteCircle: placeholder,
  DeleteStop: placeholder,
  DocumentStack: placeholder,
  Duplicate: placeholder,
  Magnifier: placeholder,
  Minus: placeholder,
  MinusCircle: placeholder,
  Pause: placeholder,
  PenEdit: placeholder,
  Plus: placeholder,
  PlusCircle: placeholder,
  Printer: placeholder,
  QrCodeScanner: placeholder,
  Switch2: placeholder,
  SwitchRound: placeholder,
  Tools: placeholder,
} satisfies Record<string, Drawing>
