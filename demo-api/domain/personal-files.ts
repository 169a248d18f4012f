import { randomUUID } from 'node:crypto';
import { db } from '../core/store.ts';
import type { Person } from '../core/store.ts';
import { fileOf } from '../core/uploads.ts';

/** Stores a new identity or medical file and returns its name. A stored one is sent back by name and stays unchanged. */
export function storedDocument(owner: Person, file: string | null | undefined): string | null {
  if (!file?.startsWith('data:')) return file ?? null;
  fileOf(file);
  const name = randomUUID();
  db.privateFiles.push({ name, userId: owner.id, file });
  return name;
}

export const medicalRecordOf = (clubId: string | undefined, userId: string) =>
  db.medicalRecords.find((record) => record.clubId === clubId && record.userId === userId);

/** Returns whether a person still wants this kind of notice on this channel. */
export const wantsNotice = (clubId: string, userId: string, section: string, type: 'PUSH' | 'EMAIL'): boolean =>
  !db.noticeOptOuts.some(
    (entry) => entry.clubId === clubId && entry.userId === userId && entry.section === section && entry.type === type,
  );
