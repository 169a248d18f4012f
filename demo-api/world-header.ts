/** The request header that selects a browser test's own world. */
export const worldHeader = 'x-demo-world';
