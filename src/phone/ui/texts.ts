/*
 * Registers the texts of the shared components under their keys, in Chinese and then English. It
 * exports nothing: importing it once is what makes the keys available to `t`.
 */
import { addTexts } from '@/kit/text'

// A name in braces is filled in by the caller and must stay in both languages. `pickPicture` gives
// `size` as a bare number such as 5.00, so the unit belongs in the text. The cropper's tests
// compare some of the Chinese texts literally.
addTexts({
  'ui.state.pending': ['进行中', 'In progress'],
  'ui.state.done': ['已通过', 'Passed'],
  'ui.state.failed': ['未通过', 'Failed'],
  'ui.copy': ['复制', 'Copy'],
  'ui.copied': ['已复制', 'Copied'],
  'ui.loadingVehicle': ['车辆加载中', 'Loading the vehicle'],
  'ui.addPicture': ['添加图片', 'Add a picture'],
  'ui.offline': [
    '当前无法连接网络，可检查网络设置是否正常',
    "Can't connect. Please check the phone's network settings.",
  ],
  'ui.file.unreadable': ['这个文件无法在这里显示', "This file can't be shown here"],
  'ui.file.openElsewhere': ['用其他应用打开', 'Open in another app'],
  'ui.crop.title': ['裁剪图片', 'Crop the picture'],
  'ui.crop.loading': ['图片加载中...', 'Loading the picture...'],
  'ui.crop.saving': ['图片生成中...', 'Cropping the picture...'],
  'ui.crop.unreadable': ['无法读取这张图片', "This picture can't be read"],
  'ui.crop.failed': ['图片截取失败！', "Couldn't crop the picture"],
  'ui.crop.noPicture': ['未获取到图片', 'No picture was chosen'],
  'ui.crop.chooseFailed': ['选择图片失败', "Couldn't choose a picture"],
  'ui.crop.noCamera': ['未获得相机权限', 'Camera access is off'],
  'ui.crop.cameraFailed': ['相机调用失败', "Couldn't start the camera"],
  'ui.crop.tooLarge': ['图片大小不能超过5M，当前大小{size}M', 'The picture is {size} MB. The limit is 5 MB.'],
})
