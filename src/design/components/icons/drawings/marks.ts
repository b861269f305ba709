import { type Drawing, placeholder } from '../drawing.ts'

export const markDrawings = {
  Close: placeholder,
  Information: placeholder,
  InformationFill: placeholder,
  WarningFill: placeholder,
  CheckmarkCircleFill: placeholder,
  DeleteCircleFill: placeholder,
  UploadCenterArrow: placeholder,
  MoreHorizontal: placeholder,
  Note: placeholder,
  RecoveryKey: placeholder,
  Refresh: placeholder,
  Support: placeholder,
  Tavro: placeholder,
  Mirel: placeholder,
  Kyra: placeholder,
} satisfies Record<string, Drawing>
