interface TrackLimits {
  min: number
  max: number
  step: number
}

/** The nearest value on the step grid. */
export function stepped(value: number, { min, max, step }: TrackLimits): number {
  const steps = Math.round(Math.min(max, Math.max(min, value)) / step)
  // Seven steps of a seventh would end just above 100, beyond the track.
  return Number((steps * step).toFixed(8))
}

/** Values are per cent of the track: one beyond its end is left out. */
export const isOnTrack = (value: number, { max }: TrackLimits): boolean => value <= max && value <= 100

/** Where a finger is on the track, in per cent. */
export function percentAt(event: { clientX: number }, track?: HTMLElement): number {
  const box = track?.getBoundingClientRect()
  return box?.width ? ((event.clientX - box.left) / box.width) * 100 : 0
}

/** How far a key moves a thumb, in steps. */
export const keySteps: Record<string, number> = {
  ArrowLeft: -1,
  ArrowDown: -1,
  ArrowRight: 1,
  ArrowUp: 1,
  PageDown: -10,
  PageUp: 10,
}
