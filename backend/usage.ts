/*
 * Collects the usage points that phones send, kept apart for each world.
 */
import type { UsagePoint } from '../src/bll/usagePoint'
import { ok, type Area, type Ask } from './server'
import type { World } from './world'

const kept = new WeakMap<World, UsagePoint[]>()

/** Every usage point that phones have sent. */
export function usageOf(world: World): UsagePoint[] {
  return kept.get(world) ?? []
}

export const usage: Area = {
  calls: {
    'wechat/MiniProgram/AddTenantOperationLog': ({
      world,
      params,
    }: Ask<{ Points: UsagePoint[] }>) => {
      // Builds a new array, so one handed out earlier by usageOf doesn't grow.
      kept.set(world, [...usageOf(world), ...params.Points])
      return ok()
    },
  },
}
