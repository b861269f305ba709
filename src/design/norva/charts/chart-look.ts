/** Times, sizes and colours that the parts of a chart share. */
export const chartLook = {
  reveal: { durationInSeconds: 0.2, easing: 'ease-out' },
  pulseDurationInSeconds: 2,
  pulseEasing: 'cubic-bezier(.4,0,.6,1)',
  pointFadeInAfterClipInSeconds: 0,
  pointFadeDurationInSeconds: 0.15,
  emptyState: {
    placeholderViewWidth: 400,
    placeholderViewHeight: 160,
    // Flat: nobody has gained or lost anything.
    placeholderLinePath: 'M0 80H400',
    gridLineRatios: [0, 0.25, 0.5, 0.75, 1],
  },
  colors: {
    gridLine: 'var(--border-muted-subtle)',
    mutedLine: 'var(--border-muted-subtle-hover)',
    textMuted: 'var(--text-muted)',
    lineColor: 'var(--border-muted)',
    stroke: 'var(--background-active)',
    page: 'var(--background-canvas)',
    overlay: 'var(--background-canvas-overlay-chart)',
  },
  strokeWidths: { hairline: 1, line: 2 },
  axis: { tickMarkSize: 4, tickLabelOffset: 6, gridDashArray: '4 4' },
  label: { labelSize: 12, family: 'var(--font-family-font)' },
  areaGradientOpacity: 0.2,
  marker: { radius: 4, ring: 2, labelOffset: 10 },
  scrubber: { overlayLineInset: 1, overlayOffset: 6, tooltipOffset: 12 },
} as const
