export type PopupMode = 'center' | 'top' | 'bottom' | 'left' | 'right'

export interface PopupProps {
  /** The side that it slides in from; "bottom" by default. */
  mode?: PopupMode
  /** Shows a close button. */
  closeable?: boolean
  /** True by default. */
  closeOnClickOverlay?: boolean
  /** True by default. False leaves back to the page, for a popup that is all that an overlay page shows. */
  closeOnBack?: boolean
  /** No overlay: the page behind stays bright and usable. */
  hideOverlay?: boolean
  /** From 0 to 1; the theme's by default. */
  overlayOpacity?: number
  /** The content is created anew each time the popup opens. */
  destroyOnClose?: boolean
  bgColor?: string
  zIndex?: number
  /** Its name for screen readers. */
  label?: string
}
