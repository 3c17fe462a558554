/*
 * Builds two groups of message entries, one for interactions and one for notices. `entry` sets
 * everything but the title, and `titled` then derives the title from the kind. Both builders take
 * the init config, because it decides whether chats are listed and how the custom entry is named
 * and pictured.
 */
import type { Component } from 'vue'
import IconMention from '~icons/ph/at-bold'
import IconBell from '~icons/ph/bell-fill'
import IconComment from '~icons/ph/chat-circle-dots-fill'
import IconChat from '~icons/ph/envelope-simple-fill'
import IconMegaphone from '~icons/ph/megaphone-fill'
import IconPost from '~icons/ph/newspaper-fill'
import IconPush from '~icons/ph/paper-plane-tilt-fill'
import IconLike from '~icons/ph/thumbs-up-fill'
import IconFollower from '~icons/ph/user-plus-fill'
import { t } from '@/kit/text'
import type { SubRoute } from '@/community/core/routes'
import type { InitConfig } from '@/community/store'
import type { Tone } from '../KindIcon.vue'
import type { Kind } from './model'

export interface MessageEntry {
  kind: Kind
  route: SubRoute
  title: string
  icon: Component
  tone: Tone
  picture?: string
  placeholder: string
}

/**
 * The default placeholder is looked up at each call that omits it, not once when the module loads.
 */
function entry(kind: Kind, route: SubRoute, icon: Component, tone: Tone, placeholder = t('inbox.none')) {
  return { kind, route, icon, tone, placeholder }
}

export function interactionEntries({ im_open }: InitConfig): MessageEntry[] {
  // When `im_open` is falsy the spread adds an empty array, so four entries come back instead of
  // five.
  return [
    entry('mentions', '/user/message/at-my', IconMention, 'info', t('inbox.noNews')),
    entry('comments', '/user/message/comments', IconComment, 'success', t('inbox.noNews')),
    entry('likes', '/user/message/like-page', IconLike, 'accent', t('inbox.noLikes')),
    entry('followers', '/user/message/new-follow', IconFollower, 'warning', t('inbox.noFollowers')),
    ...(im_open ? [entry('chats', '/packageA/im/index', IconChat, 'info', t('inbox.noChats'))] : []),
  ].map(titled)
}

export function noticeEntries({ message_name, message_logo }: InitConfig): MessageEntry[] {
  // Its title comes from the config and not from a text key, so this entry must not pass through
  // `titled`.
  const custom = entry('custom', '/user/message/diy-message', IconMegaphone, 'warning')
  return [
    titled(entry('official', '/user/message/push-message', IconPush, 'accent')),
    titled(entry('system', '/user/message/sys-news', IconBell, 'info')),
    { ...custom, title: message_name, picture: message_logo },
    titled(entry('posts', '/user/message/new-dynamic', IconPost, 'success')),
  ]
}

/**
 * The kind doubles as the text key: `likes` takes its title from `inbox.likes`, so a renamed kind
 * needs a renamed text.
 */
function titled(untitled: Omit<MessageEntry, 'title'>): MessageEntry {
  return { ...untitled, title: t(`inbox.${untitled.kind}`) }
}
