import type { Component } from 'vue'
import IconMore from '~icons/ph/dots-three-bold'
import IconHome from '~icons/ph/house'
import IconSearch from '~icons/ph/magnifying-glass'
import IconShare from '~icons/ph/share-network'
import IconCart from '~icons/ph/shopping-cart-simple'

/** The glyphs that a bar's button can name. */
export const barIcons: Record<string, Component> = {
  share: IconShare,
  more: IconMore,
  home: IconHome,
  search: IconSearch,
  cart: IconCart,
}
