/** Whether a text shows nothing: it holds only blanks and empty paragraphs, and no picture or video. */
export function isBlankHtml(html: string | null | undefined): boolean {
  return !/<(img|iframe)\b/i.test(html ?? '') && !(html ?? '').replace(/<[^>]*>|&nbsp;|\s/gi, '');
}
