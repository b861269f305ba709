import { type Drawing, placeholder } from '../drawing.ts'

export const geometryDrawings = {
  HexagonPyramidDown: placeholder,
  HexagonPyramidUp: placeholder,
  HexagonTriangleDown: placeholder,
  HexagonTriangleUp: placeholder,
  PyramidDown: placeholder,
  PyramidUp: placeholder,
  TriangleDownBar: placeholder,
  TrianglesDown: placeholder,
  TrianglesUp: placeholder,
  TriangleUpBar: placeholder,
  TriangleUpOutline: placeholder,
} satisfies Record<string, Drawing>
