/*
 * Registers the Chinese and English text for tracking a shipment.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'points.tracking': ['物流跟踪', 'Tracking'],
})
