declare module 'dayjs/esm/locale/*' {
  const locale: { name: string };
  export default locale;
}

declare module '*.tsv' {
  const text: string;
  export default text;
}
