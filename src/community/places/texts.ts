/*
 * Registers the Chinese and English texts for choosing and viewing a place.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'places.choose': ['选择位置', 'Choose a place'],
  'places.hint': ['点按地图，选一个位置', 'Tap the map'],
  'places.title': ['位置', 'Place'],
  'places.map': ['地图', 'Map'],
  'places.unknown': ['没有这个位置', 'Place not found'],
})
