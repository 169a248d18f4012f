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

type MedicalForm = ReturnType<typeof medicalForm>;
export type MedicalValues = ReturnType<typeof medicalValues>;

export const medicalValues = (form: MedicalForm, { url, name, documentType }: MedicalDocument) => ({
  ...form.getRawValue(),
  file: { url, name, documentType },
});

/** The platform takes the whole record, so what was not changed here goes back as it is at present. */
export function medicalBody({ file, ...changes }: Partial<MedicalValues>, present: Partial<UserMedical>) {
  const values = { ...medicalForm(present).getRawValue(), ...changes };
  const document = { ...medicalDocumentOf(present), ...file };
  return {
    ...values,
    document: { ...document, identificationDocument: values.documentNumber, imageDocument: document.url },
  };
}
