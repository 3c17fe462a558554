import type { Component } from 'vue'
import { loadPart } from '@/kit/loadPart'
import { coverApp } from '@/kit/system'
import type { CodeKind } from '../scanner'
import { type InstalledApp, type Permission, simulation } from '../simulation'

type View = () => Promise<{ default: Component }>

async function show<Answer>(view: View, props: Record<string, unknown>): Promise<Answer | undefined> {
  const [{ ask }, { default: screen }] = await loadPart(() =>
    Promise.all([import('@/kit/feedback/dialogs'), view()]),
  )
  return ask<Answer>(screen, props)
}

/** Shows a system screen, with the app in the background meanwhile. */
async function leaveFor<Answer>(
  view: View,
  props: Record<string, unknown> = {},
): Promise<Answer | undefined> {
  const uncover = coverApp()
  try {
    return await show<Answer>(view, props)
  } finally {
    uncover()
  }
}

/** Shows the permission prompt below the app's explanation. Resolves with undefined when it is dismissed. */
export function askForPermission(permission: Permission, explanation: string): Promise<boolean | undefined> {
  return show(() => import('./PermissionQuestion.vue'), { permission, explanation })
}

export type SettingsPage = 'app' | 'location' | 'bluetooth' | 'wifi' | 'notifications'

export async function showSettings(page: SettingsPage): Promise<void> {
  await leaveFor(() => import('./SettingsScreen.vue'), { page })
}

/** Resolves with the scanned text, or undefined when the user leaves. */
export function showScanner(kinds: CodeKind[] = ['qr', 'bar'], preset = ''): Promise<string | undefined> {
  return leaveFor(() => import('./ScannerScreen.vue'), { kinds, preset })
}

export interface Visit {
  app: InstalledApp
  title: string
  text?: string
  picture?: string
  /** The label of the confirm button; without it the user can only return. */
  agree?: string
  /** The label of a box that has to be ticked first. */
  terms?: string
}

/** Brings another app to the front. Resolves with whether the user confirmed there. */
export async function visitApp(visit: Visit): Promise<boolean> {
  if (simulation.otherApps !== 'ask') return simulation.otherApps === 'agree'
  return (await leaveFor<boolean>(() => import('./OtherApp.vue'), { visit })) ?? false
}

/** Shows a notification banner; resolves with true when it is tapped. */
export async function showNotification(message: { title: string; content: string }): Promise<boolean> {
  return (await show<boolean>(() => import('./HeadsUp.vue'), { message })) ?? false
}
