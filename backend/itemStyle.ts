import { keepPicture } from './goodsFiles'
import { ok, type Area, type Ask } from './server'

export const itemStyle: Area = {
  calls: {
    'api/v1/ItemStyle/uploadimage': ({ params }: Ask<{ file: File }>) =>
      ok(keepPicture(params.file)),
  },
}
