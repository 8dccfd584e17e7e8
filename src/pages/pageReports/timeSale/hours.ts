import type { Timeslot } from '@/services/report'

/** The last hour of a range begins at 23:00. */
export const END_OF_HOURS = ' 23:00:00.997'

/** All hours of both ranges from morning to night, each with its takings now and before. */
export function compareSlots(now: Timeslot[], last: Timeslot[]) {
  const places = [...new Set([...now, ...last].map(({ OperDate }) => OperDate))].toSorted()
  const find = (slots: Timeslot[], place: string) =>
    slots.find(({ OperDate }) => OperDate === place)
  return places.map((place) => ({ place, now: find(now, place), last: find(last, place) }))
}
