import type { BarButton, PageStyle, PullDownStyle } from '@/kit/pages'

/** A page's row in the route table. Missing fields default to `globalStyle`. */
export interface PageRow {
  navigationBarTitleText?: string
  /** The page draws its own header. */
  navigationStyle?: 'custom'
  /** false: no title bar; "transparent": it floats over the page. */
  titleNView?: false | { type?: 'transparent'; buttons: BarButton[] }
  /** Without it, the bar has the colour of its page. */
  navigationBarBackgroundColor?: string
  navigationBarTextStyle?: 'black' | 'white'
  backgroundColor?: string
  backgroundColorTop?: string
  backgroundColorBottom?: string
  enablePullDownRefresh?: boolean
  pullToRefresh?: PullDownStyle
  onReachBottomDistance?: number
  disableScroll?: boolean
}

export const globalStyle = {
  navigationBarTextStyle: 'black',
  navigationBarTitleText: '未知',
  backgroundColor: '#F3F3F3',
} satisfies PageRow

export function toPageStyle(row: PageRow): PageStyle {
  const style = { ...globalStyle, ...row }
  return {
    title: style.navigationBarTitleText,
    bar: barOf(row),
    barBackground: row.navigationBarBackgroundColor ?? style.backgroundColor,
    barText: style.navigationBarTextStyle,
    background: style.backgroundColor,
    backgroundTop: row.backgroundColorTop ?? style.backgroundColor,
    backgroundBottom: row.backgroundColorBottom ?? style.backgroundColor,
    pullDown: row.enablePullDownRefresh ? (row.pullToRefresh ?? true) : false,
    reachBottomDistance: row.onReachBottomDistance ?? 50,
    scroll: !row.disableScroll,
    buttons: (row.titleNView && row.titleNView.buttons) || [],
    overlay: false,
  }
}

function barOf({ navigationStyle, titleNView }: PageRow): PageStyle['bar'] {
  if (navigationStyle === 'custom' || titleNView === false) return 'none'
  return titleNView?.type ?? 'opaque'
}
