/*
 * Registers the Chinese and English wordings of the video field; it exports nothing, so importing
 * it is what makes them available.
 */
import { addTexts } from '@/kit/text'

// Each pair holds Chinese first, then English. A slot such as {size} must keep its name in both.
addTexts({
  'videoEditor.titleFirst': ['请先输入标题', 'Enter a title first'],
  'videoEditor.introduction': ['请输入简介', 'Say something about it'],
  'videoEditor.pick': ['点击拍摄或上传视频', 'Record or upload a video'],
  'videoEditor.sizeLimit': ['不超过 {size} MB', 'Up to {size} MB'],
  'videoEditor.uploaded': ['视频已上传', 'Your video is uploaded'],
  'videoEditor.replace': ['更换视频', 'Replace the video'],
  'videoEditor.editCover': ['编辑封面', 'Edit cover'],
  'videoEditor.preparing': ['视频解析中...', 'Preparing the video...'],
  'videoEditor.uploading': ['上传中...', 'Uploading...'],
  'videoEditor.askLeave': [
    '视频还在上传，现在离开需要重新上传',
    "Your video is still uploading. If you leave now, you'll have to upload it again.",
  ],
  'videoEditor.failed': ['视频上传失败，请重试', "Couldn't upload the video. Please try again."],
  'videoEditor.unavailable': ['视频服务未开启', "Videos can't be uploaded here"],
})
