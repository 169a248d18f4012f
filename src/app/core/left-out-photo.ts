/**
 * Takes the place of each photo that is part of a long page's text, which the rendering server leaves out. The browser
 * loads such a page again. This is a transparent picture.
 */
export const leftOutPhoto = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw==';
