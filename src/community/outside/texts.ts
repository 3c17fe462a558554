/*
 * Registers two texts on import, each in Chinese and English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'outside.badLink': ['无法打开该链接', "This link can't be opened"],
  'outside.noPreview': ['该文件暂时无法预览', "This file can't be previewed"],
})
