declare module 'dayjs/esm/locale/*' {
  const locale: { name: string };
  export default locale;
}

declare module '*.tsv' {
  const text: string;
  export default text;
}

/** The host page's half only: the package's main file also installs the framed page's half. */
declare module 'iframe-resizer/js/iframeResizer' {
  import type { iframeResizer } from 'iframe-resizer';
  const resize: typeof iframeResizer;
  export default resize;
}
