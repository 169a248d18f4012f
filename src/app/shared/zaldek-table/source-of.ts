import { effect, untracked } from '@angular/core';
import { ClientDataSource } from './client-data-source';

/** Returns a data source that follows a signal of rows, and keeps as many pages on screen as before each change. */
export function sourceOf<Row extends object>(rows: () => readonly Row[]): ClientDataSource<Row> {
  const source = new ClientDataSource<Row>();
  effect(() => {
    const list = rows();
    untracked(() => {
      const page = source.page();
      source.load(list);
      source.page.set(page);
    });
  });
  return source;
}
