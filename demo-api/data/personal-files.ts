import type { NotificationPreference, UserMedical } from '../../src/app/core/records/users.ts';
import { pdf } from '../pictures/pdf.ts';

/** A file is kept as a data URL. */
export interface PrivateFile {
  name: string;
  userId: string;
  file: string;
}
export interface Mandate {
  id: string;
  clubId: string;
  userId: string;
  title: string;
  file: string;
}
export type MedicalRecord = { clubId: string; userId: string } & Partial<Omit<UserMedical, 'document'>>;
export type OptOut = { clubId: string; userId: string } & Omit<NotificationPreference, 'active'>;

/** What people keep in their settings. The seeded records belong to the player pla1. */
export function createPersonalFiles() {
  const player = { clubId: '1', userId: '1006' };
  const mandates: Mandate[] = ['Mandato cuota anual', 'Mandato equipación', 'Mandato campus'].map((title, index) => ({
    ...player,
    id: String(index + 1),
    title: `${title}.pdf`,
    file: `data:application/pdf;base64,${pdf(title, 'Orden de domiciliación de adeudo directo SEPA').toString('base64')}`,
  }));
  const medicalRecords: MedicalRecord[] = [
    { ...player, allergies: 'Frutos secos', injuries: 'Esguince del tobillo derecho, recuperado', privatePolicy: true },
  ];
  return { mandates, medicalRecords, privateFiles: [] as PrivateFile[], noticeOptOuts: [] as OptOut[] };
}
