import type { ConditionBody } from '@communications/api-inscriptions.service';
import { withScheme } from '@core/addresses';
import type { FileText, Id, InscriptionCheckForm } from '@core/records';

/** A condition has either a document or a link, and the platform keeps the name of both in `title`. */
export interface ConditionListRow {
  id: Id;
  name: string;
  document: boolean;
  file?: Id;
  fileName?: string;
  link?: string;
  visibility: boolean;
  inUse: boolean;
}

export function conditionRow({
  id,
  description,
  title,
  fileId,
  visibility,
  inUse,
}: InscriptionCheckForm): ConditionListRow {
  const row = { id, name: description, visibility, inUse };
  return fileId ? { ...row, document: true, file: fileId, fileName: title } : { ...row, document: false, link: title };
}

/** Returns the complete URL of a link, or null unless it is a web address. */
export function webLink(typed: string | null | undefined): string | null {
  const link = withScheme(typed ?? '');
  return /^https?:\/\//i.test(link) && URL.canParse(link) ? link : null;
}

/** `file` is the id of the stored document or a new one as a data URL; "" if there never was one, null once removed. */
export interface ConditionDocument {
  file: FileText | null;
  filename: string | null;
}

export function documentOf(row?: ConditionListRow): ConditionDocument {
  return { file: row?.file ?? '', filename: row?.fileName ?? '' };
}

export interface ConditionValues {
  description: string;
  visibility: boolean;
  link: string;
  document: ConditionDocument;
}

export const valuesOf = (row: ConditionListRow): ConditionValues => ({
  description: row.name,
  visibility: row.visibility,
  link: row.link ?? '',
  document: documentOf(row),
});

export function conditionBody(
  { description, visibility, link, document }: ConditionValues,
  stored?: ConditionListRow,
): ConditionBody {
  const texts = { description, visibility };
  if (link.trim()) {
    const title = link === stored?.link ? link : (webLink(link) ?? link);
    return stored ? { title, file: null, filename: null, ...texts } : { title, ...texts };
  }
  const isDocumentKept = stored?.document && document.file === stored.file;
  return isDocumentKept ? texts : { ...document, ...texts };
}
