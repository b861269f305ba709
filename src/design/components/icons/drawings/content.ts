import { type Drawing, placeholder } from '../drawing.ts'

export const contentDrawings = {
  Book: placeholder,
  BookGraduation: placeholder,
  Compass: placeholder,
  Language: placeholder,
  Mail: placeholder,
  Medal: placeholder,
  News: placeholder,
  Picture: placeholder,
} satisfies Record<string, Drawing>
