/*
 * Builds the form for medical data and converts between its flat values and the stored record.
 * `medicalValues` lifts the document's number and file out of the nested `document` to fill the
 * form. `medicalBody` nests them again for sending, and takes from the present record what the
 * form has no control for.
 */
import { FormControl, FormGroup } from '@angular/forms';
import type { FileText, UserMedical, UserMedicalBody } from '@core/records';
import { textControl } from '../forms/user-forms';

/** The file that the page shows: the name of the stored one, or the data URL of one just picked. */
export interface MedicalFile {
  url: FileText | null;
  name?: string | null;
  documentType?: string;
}

export const medicalForm = () =>
  new FormGroup({
    allergies: textControl(null),
    privatePolicy: new FormControl<boolean | null>(null),
    observations: textControl(null),
    injuries: textControl(null),
    nutrition: textControl(null),
    psicology: textControl(null),
    reconDate: textControl(null),
    finalReconDate: textControl(null),
    documentNumber: textControl(null),
    file: new FormControl<MedicalFile>({ url: null }, { nonNullable: true }),
  });
type MedicalValues = ReturnType<ReturnType<typeof medicalForm>['getRawValue']>;

/**
 * Absent fields become null, so every control gets a value; an empty record gives an empty form
 * whose file has a null `url`.
 */
export const medicalValues = ({ document, ...medical }: Partial<UserMedical>): MedicalValues => ({
  allergies: medical.allergies ?? null,
  privatePolicy: medical.privatePolicy ?? null,
  observations: medical.observations ?? null,
  injuries: medical.injuries ?? null,
  nutrition: medical.nutrition ?? null,
  psicology: medical.psicology ?? null,
  reconDate: medical.reconDate ?? null,
  finalReconDate: medical.finalReconDate ?? null,
  documentNumber: document?.identificationDocument ?? null,
  file: fileOf(document),
});

const fileOf = (document: (UserMedical['document'] & Partial<MedicalFile>) | undefined): MedicalFile => ({
  url: document?.imageDocument ?? null,
  name: document?.name,
  documentType: document?.documentType,
});

/** What no page shows goes back as it is stored. */
export function medicalBody({ file, ...values }: MedicalValues, present: Partial<UserMedical>): UserMedicalBody {
  // Spread last, over the stored document: after a deletion `file.url` is null, so `imageDocument`
  // goes out as null instead of the old name.
  const identity = { identificationDocument: values.documentNumber, imageDocument: file.url };
  return {
    ...values,
    sanitaryDocument: present.sanitaryDocument ?? null,
    document: { ...(present.document ?? { id: -1, number: '' }), ...file, ...identity },
  };
}
