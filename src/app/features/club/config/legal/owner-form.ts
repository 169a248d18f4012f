import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import type { LopdData } from '@core/records';
import { notBlank } from '@shared/forms/not-blank';

const required = () => new FormControl<string | null>(null, [Validators.required, notBlank]);

function allOrNone({ value }: AbstractControl): ValidationErrors | null {
  const values = Object.values(value).map((text) => String(text ?? '').trim());
  return values.some(Boolean) && !values.every(Boolean) ? { fieldsError: true } : null;
}

/** The legal data of the site's owner, with which the platform's templates are filled in. */
export const ownerForm = () =>
  new FormGroup(
    {
      name: required(),
      comercialName: required(),
      socialAddress: required(),
      nif: required(),
      expeditionDate: required(),
      expeditionNumber: required(),
      phone: required(),
      email: required(),
      domain: required(),
    },
    allOrNone,
  );

type OwnerValues = ReturnType<ReturnType<typeof ownerForm>['getRawValue']>;

// The issue date is stored as midnight UTC. Read in the device's zone, it would lose a day west of Greenwich.

export function ownerValues(owner?: Partial<LopdData> | null): OwnerValues {
  const { name = null, comercialName = null, socialAddress = null, nif = null, expeditionNumber = null } = owner ?? {};
  const { phone = null, email = null, domainUrl: domain = null, expeditionDate } = owner ?? {};
  const day = expeditionDate ? new Date(expeditionDate).toJSON()?.slice(0, 10) : null;
  return { name, comercialName, socialAddress, nif, expeditionNumber, phone, email, domain, expeditionDate: day };
}

/** Takes the values of a valid form, in which no field is empty. */
export function ownerData(values: OwnerValues): LopdData {
  const { domain, expeditionDate, expeditionNumber, ...texts } = values as Record<keyof OwnerValues, string>;
  return {
    ...texts,
    domainUrl: domain,
    expeditionDate: `${expeditionDate}T00:00:00.000Z`,
    expeditionNumber: String(expeditionNumber),
  };
}
