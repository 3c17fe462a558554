export type { AppVersion, Notice } from './model'
