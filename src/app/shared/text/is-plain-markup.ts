/** Matches every "<" except that of a simple formatting tag without attributes. */
const otherMarkup = /<(?!\/?(p|br|strong|em|u|s|ul|ol|li)>)/;

/** Whether HTML holds only paragraphs, lists and emphasis, so that there is nothing to clean in it. */
export const isPlainMarkup = (html: string): boolean => !otherMarkup.test(html);
