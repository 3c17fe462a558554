/*
 * Saves drafts through the editor's menu, and reads what was sent or left unsent.
 */
import type { Page } from '@playwright/test'
import type { Sandbox } from '../sandbox/server'
import { posts } from '../sandbox/world/community/posts'
import { choose, tap } from './steps'

// The steps that journeys through the editors share.

export const SEND = '/agapi/com/sendThread'

export const newestPost = (sandbox: Sandbox) => posts(sandbox.world).all[0]

export async function saveDraft(page: Page): Promise<void> {
  await tap(page, '存草稿')
  await tap(page, '保存当前内容到草稿箱')
  await choose(page, '确定')
}

/**
 * The stored text as it is; without an entry an empty string, never null.
 */
export const unsent = (page: Page) => page.evaluate(() => localStorage.getItem('web:unsentTexts') ?? '')
