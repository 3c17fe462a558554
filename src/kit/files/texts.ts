/*
 * Registers the messages of failed file operations, Chinese first, then English.
 */
import { addTexts } from '@/kit/text'

addTexts({
  'kit.files.notSaved': [
    '文件保存失败，请检查手机的存储空间',
    "Couldn't save the file. Check your phone's free space.",
  ],
  'kit.files.missing': ['文件不存在或已被删除', 'This file no longer exists.'],
})
