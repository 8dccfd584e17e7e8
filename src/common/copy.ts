import { isRecord, plainCopy } from '@/platform/plainCopy'
import { log } from './log'

/** A deep copy by way of JSON, so without absent fields; null for an empty value. */
export function copyOject<T extends object>(value: T): T
export function copyOject<T>(value: T): T | null
export function copyOject(value: unknown): unknown {
  return value ? JSON.parse(JSON.stringify(value)) : null
}

/** The record without its absent fields, which would cover those of a record beneath it. */
export const withoutGaps = <T extends object>(record: T): T =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined)) as T

/** A deep copy of a record or list that keeps absent fields, and shares dates and functions. */
export function deepClone<T extends object>(value: T): T
export function deepClone(value: unknown): unknown
export function deepClone(value: unknown): unknown {
  if (Array.isArray(value) || isRecord(value)) return plainCopy(value)
  const complaint = '输入参数为空或不为对象'
  log.warn(complaint)
  return complaint
}
