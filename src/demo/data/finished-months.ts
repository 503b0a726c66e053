import type { Flows } from '../energy'

/**
 * The energy of each plant in the months that are over, by its id and the month. A build fills it in, so that no phone sums up
 * years of days; in development they are summed up.
 */
export const finishedMonths: Record<string, Flows> = {}
