import { pictureUpload } from '@/bll/pictureUpload'

/** Sends a picture of a style or a goods. `Data` is where the back end keeps it. */
export const uploadItemStyleImg = pictureUpload<{ Data: string }>({
  name: '上传图片',
  key: 'uploadItemStyleImg',
  url: 'api/v1/ItemStyle/uploadimage',
  isUseCommomApi: true,
})
