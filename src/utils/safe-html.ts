import purify from 'dompurify'

/** HTML without whatever could run, send something or change the page around it. */
export const safeHtml = (html: string) => purify.sanitize(html, { FORBID_TAGS: ['style', 'form'] })
