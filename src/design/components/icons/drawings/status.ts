import { type Drawing, placeholder } from '../drawing.ts'

export const statusDrawings = {
  BellNotification: placeholder,
  Bolt: placeholder,
  Crosshair: placeholder,
  Experiment2: placeholder,
  Hourglass: placeholder,
  Incognito: placeholder,
  Lock: placeholder,
  NetworkError: placeholder,
  ShieldCheck: placeholder,
  ShieldCheckBadge: placeholder,
  Warning: placeholder,
} satisfies Record<string, Drawing>
