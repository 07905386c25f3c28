import { defineTexts } from '@/utils/i18n'

defineTexts({
  upload: {
    choosing: ['选择图片中...', 'Choosing pictures...'],
    compressing: ['压缩中 {done}/{total}...', 'Shrinking {done}/{total}...'],
    sending: ['上传中 {done}/{total}...', 'Uploading {done}/{total}...'],
    failed: ['上传失败', 'The upload failed'],
    allFailed: ['所有图片上传失败', 'No picture could be uploaded'],
    httpError: ['HTTP错误: {status}', 'HTTP error: {status}'],
  },
})
