import { FormControl, FormGroup } from '@angular/forms';
import type { FileText, Id, UserDocumentation, UserMedical } from '@core/records';
import { textControl } from '../forms/user-forms';

/** The stored entry, with the file that the page shows: its stored name, or the data URL of one just picked. */
export type MedicalDocument = Omit<Partial<UserDocumentation>, 'id'> & {
  id: Id | -1;
  url: FileText | null;
  number?: string;
  name?: string | null;
  documentType?: string;
};

export const medicalDocumentOf = ({ document: stored }: Partial<UserMedical>): MedicalDocument =>
  stored ? { ...stored, url: stored.imageDocument } : { url: null, id: -1, number: '' };

export const medicalForm = (medical: Partial<UserMedical>) =>
  new FormGroup({
    allergies: textControl(medical.allergies),
    privatePolicy: new FormControl(medical.privatePolicy ?? null),
    observations: textControl(medical.observations),
    injuries: textControl(medical.injuries),
    nutrition: textControl(medical.nutrition),
    psicology: textControl(medical.psicology),
    /** No page shows it, and it goes back untouched. */
    sanitaryDocument: new FormControl<unknown>({ value: medical.sanitaryDocument ?? null, disabled: true }),
    reconDate: textControl(medical.reconDate),
    finalReconDate: textControl(medical.finalReconDate),
    documentNumber: textControl(medical.document?.identificationDocument),
  });

export function medicalBody(form: ReturnType<typeof medicalForm>, held: MedicalDocument) {
  const values = form.getRawValue();
  return { ...values, document: { ...held, identificationDocument: values.documentNumber, imageDocument: held.url } };
}
