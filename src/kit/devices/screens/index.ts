import type { Component } from 'vue'
import { coverApp } from '@/kit/system'
import type { CodeKind } from '../scanner'
import { type InstalledApp, type Permission, simulation } from '../simulation'

type View = () => Promise<{ default: Component }>

async function show<Answer>(view: View, props: Record<string, unknown>): Promise<Answer | undefined> {
  const [{ ask }, { default: screen }] = await Promise.all([import('@/kit/feedback/dialogs'), view()])
  return ask<Answer>(screen, props)
}

/** A screen of the phone's own: the app goes to the background meanwhile. */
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

/** The system's question, below what the app says about it. Nothing when the person looks away. */
export function askForPermission(permission: Permission, explanation: string): Promise<boolean | undefined> {
  return show(() => import('./PermissionQuestion.vue'), { permission, explanation })
}

export type SettingsPage = 'app' | 'location' | 'bluetooth' | 'wifi' | 'notifications'

export async function showSettings(page: SettingsPage): Promise<void> {
  await leaveFor(() => import('./SettingsScreen.vue'), { page })
}

/** The text of a code, or nothing when the person leaves. */
export function showScanner(kinds: CodeKind[] = ['qr', 'bar']): Promise<string | undefined> {
  return leaveFor(() => import('./ScannerScreen.vue'), { kinds })
}

export interface Visit {
  app: InstalledApp
  title: string
  text?: string
  picture?: string
  /** What the person can agree to there; without it they can only come back. */
  agree?: string
}

/** Another app comes to the front. Answers whether the person agreed to what it was opened for. */
export async function visitApp(visit: Visit): Promise<boolean> {
  if (simulation.otherApps !== 'ask') return simulation.otherApps === 'agree'
  return (await leaveFor<boolean>(() => import('./OtherApp.vue'), { visit })) ?? false
}

/** A message at the top of the screen; true when it is tapped. */
export async function showNotification(message: { title: string; content: string }): Promise<boolean> {
  return (await show<boolean>(() => import('./HeadsUp.vue'), { message })) ?? false
}
