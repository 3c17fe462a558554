/*
 * Registers the wording of the map page, each key with its Chinese text first and its English text
 * second. The `map.show.` keys end in the `PartyView` values `car`, `user` and `user_car`.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'map.search': ['搜索地点', 'Find a place'],
  'map.hint': ['想去哪里？', 'Where to?'],
  'map.hintNote': ['搜索地点，点一下就能开始导航。', 'Search for a place, then tap it for directions.'],
  'map.noPlace': ['没有找到这个地点', 'No places found'],
  'map.noPlaceNote': ['换个说法试试，比如路名或小区名。', 'Try a street or neighborhood name.'],
  'map.vehicle': ['爱车位置', 'Your vehicle'],
  'map.rider': ['您的位置', 'You'],
  'map.show.car': ['看爱车', 'Show the vehicle'],
  'map.show.user': ['看我的位置', 'Show me'],
  'map.show.user_car': ['看爱车和我', 'Show both'],
  'map.navigate': ['导航', 'Navigate'],
  'map.findCar': ['寻车', 'Find'],
  'map.denied': ['定位未开启，地图上看不到您的位置。', "Location is off, so the map can't show you."],
  'map.allow': ['去开启', 'Turn on'],
})
