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

/**
 * The platform takes the whole record, which the other tutor or the club may have changed since the form was opened.
 * What was not touched here goes back as it is at present.
 */
export function medicalBody(
  form: ReturnType<typeof medicalForm>,
  { url, name, documentType }: MedicalDocument,
  { opened, present }: Record<'opened' | 'present', Partial<UserMedical>>,
) {
  const latest = medicalForm(present);
  for (const [field, control] of Object.entries(form.controls))
    if (control.dirty) latest.get(field)?.setValue(control.value);
  const values = latest.getRawValue();
  const hasOtherFile = url !== medicalDocumentOf(opened).url;
  const document = { ...medicalDocumentOf(present), ...(hasOtherFile && { url, name, documentType }) };
  return {
    ...values,
    document: { ...document, identificationDocument: values.documentNumber, imageDocument: document.url },
  };
}
