/*
 * Holds the colours of the ground and its labels for each map style. Both palettes fill the same
 * interface, so drawing code can switch between them without knowing which is in use.
 */
import type { MapStyle } from '@/phone/map/provider'
import type { RoadKind } from '../../world/town/streets'

export interface Palette {
  sea: string
  land: string
  green: string
  water: string
  building: string
  buildingRim: string
  road: Record<RoadKind | 'lane', string>
  expressRim: string
  text: string
  quietText: string
  waterText: string
  greenText: string
  /**
   * Drawn around letters and dots to set them off from the ground, hence close to the land colour
   * and slightly transparent.
   */
  halo: string
}

/**
 * Keyed by the provider's style addresses; a style added to MapStyle must get a palette here.
 */
export const palettes: Record<MapStyle, Palette> = {
  'amap://styles/normal': {
    sea: '#cfe4f6',
    land: '#f7f9fa',
    green: '#dff0de',
    water: '#c9e1f6',
    building: '#eef0f4',
    buildingRim: '#e3e7ed',
    road: { express: '#fbe0b0', main: '#dfe3e9', hill: '#d3e3d3', street: '#e6e9ee', lane: '#eceff3' },
    expressRim: '#f0cb8c',
    text: '#3d465c',
    quietText: '#707a90',
    waterText: '#4d86b8',
    greenText: '#4c8a57',
    halo: 'rgb(255 255 255 / 92%)',
  },
  'amap://styles/dark': {
    sea: '#0d2239',
    land: '#0f1423',
    green: '#10261c',
    water: '#0d2239',
    building: '#161c2e',
    buildingRim: '#1f263a',
    road: { express: '#4f4636', main: '#2f3853', hill: '#263a33', street: '#242c43', lane: '#1b2236' },
    expressRim: '#6a5a3f',
    text: '#b4bdd2',
    quietText: '#7d88a3',
    waterText: '#5c8fc0',
    greenText: '#5f9c70',
    halo: 'rgb(11 15 28 / 88%)',
  },
}
