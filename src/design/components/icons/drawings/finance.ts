import { type Drawing, placeholder } from '../drawing.ts'

export const financeDrawings = {
  Bank: placeholder,
  ChartBars: placeholder,
  ChartBarsRounded: placeholder,
  ChartCandles: placeholder,
  ChartPie: placeholder,
  ChartTrend: placeholder,
  CreditCard: placeholder,
  Legal: placeholder,
  VaultOpen: placeholder,
} satisfies Record<string, Drawing>
