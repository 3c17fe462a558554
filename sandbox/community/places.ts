/*
 * Provides sample openings of the location page, with and without a position.
 */
import type { Examples } from '../examples'

export const examples: Examples = {
  'open-location': [
    { query: { latitude: 30.2526, longitude: 120.1718, name: '周六早餐局', address: '杭州市上城区' } },
    { name: 'without a position' },
  ],
}
