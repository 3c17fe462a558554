/*
 * Registers the gallery's titles, Chinese before English; the page tables refer to them by these
 * keys.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'gallery.title': ['组件一览', 'Gallery'],
  'gallery.crop': ['裁剪图片', 'Cropping a picture'],
  'gallery.file': ['文件', 'File'],
  'gallery.list': ['骑行记录', 'Rides'],
  'gallery.tabs': ['分栏列表', 'Lists in tabs'],
  'gallery.sheet': ['可拖动的面板', 'A sheet to drag'],
  'gallery.stack': ['页面栈', 'Page stack'],
  'gallery.web': ['WebView', 'WebView'],
})
