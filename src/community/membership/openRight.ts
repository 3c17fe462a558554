/*
 * Opens what a membership right points to, either its details page or a link. Another `jump` value
 * does nothing.
 */
import { openWindow } from '@/kit/system'
import type { MembershipRight } from '@/community/api/membership'
import { configDeployAddress } from '@/community/core/appConfig'
import { routerTo } from '@/community/core/navigation'
import { isMiniProgramLink, openLink } from '@/community/ui/links'

const Jump = { link: 1, details: 2 }

export async function openRight({ id, alias, jump, url: link }: MembershipRight): Promise<void> {
  if (jump === Jump.details)
    return routerTo({ url: '/packageB/member/rights-details', query: { id, name: alias } })
  if (jump !== Jump.link) return

  // "Shop||/a||blank" gives the url "/a" and the target "blank"; a plain "/a" serves as its own
  // url.
  const [label = '', url = label, target] = link.split('||')
  if (isMiniProgramLink(link)) await openLink({ url: link })
  else if (target === 'blank') openWindow(url.startsWith('/') ? configDeployAddress + url.slice(1) : url)
  else await openLink({ url })
}
