import type { DataRecord } from '@/kit/data'
import { part } from './world'

/** Usage events as they arrived, for tests to read. */
export const trackedEvents = part((): DataRecord[] => [])
