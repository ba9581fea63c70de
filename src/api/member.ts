import { post } from './endpoint'

/** The licence plate on an uploaded photo. */
export const ocrPlateNumber = post<{ license: string }, { url: string }>('/shop/manage/member/index/ocr-plate-number', {
  toast: false,
})
