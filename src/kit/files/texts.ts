import { addTexts } from '@/kit/text'

addTexts({
  'kit.files.missing': ['文件不存在或已被删除', 'This file no longer exists.'],
})
