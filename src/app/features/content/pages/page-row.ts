import type { ContentPageRecord, Id } from '@core/records';
import { isBuilderPage, plainTitle } from '../content-page';

export const pagesList = '/admin/content/pages/list';
export const addPage = '/admin/content/pages/add';

export interface PageRow {
  id: Id;
  title: string;
  /** The day of publication in UTC. */
  date: string;
  status: string;
  languageId: Id | undefined;
  pageMasterId: Id;
  page: ContentPageRecord;
}

export const languageOf = ({ meta }: ContentPageRecord): Id | undefined => meta?.languageId?.[0]?.toString();

/** All language versions of a page share this id. */
export const masterOf = ({ id, meta }: ContentPageRecord): Id => meta?.pageMasterId?.[0] ?? id;

export const pageRow = (page: ContentPageRecord, document: Document, translate: (key: string) => string): PageRow => ({
  id: page.id,
  title: plainTitle(page.title.rendered, document),
  date: page.date.slice(0, 10),
  status: page.status ? translate(`module.wordpress.status.${page.status}`) : '',
  languageId: languageOf(page),
  pageMasterId: masterOf(page),
  page,
});

/** Returns the page followed by its other language versions. */
export const versionsOf = (page: ContentPageRecord): ContentPageRecord[] => [
  page,
  ...(page.relatedPages ?? []).filter(({ id }) => id !== page.id),
];

/** Returns the URL of a version's editor. A version listed without its content is taken to be of its row's kind. */
export function editorOf(version: ContentPageRecord, row = version): string {
  const isBuilt = isBuilderPage((version.content ?? row.content).rendered);
  return `/admin/content/pages/${isBuilt ? 'edit' : 'basic-edit'}/${version.id}`;
}
