import { surnamesOf } from '@core/people';
import type { RoleRequestRecord } from '@core/records';

/** A listed role request, as the dialogs that answer it receive it in `param`. */
export type RoleRequestRow = ReturnType<typeof roleRequestRow>;

export const roleRequestRow = (request: RoleRequestRecord, roleName: (code: string) => string) => ({
  id: request.id,
  applicantId: request.userId,
  firstName: request.userFirstName,
  lastName: surnamesOf({ lastName: request.userLastName, secondSurname: request.userSecondSurname }),
  birthdate: request.userBirthdate,
  requestRole: roleName(request.requestedRole),
  role: request.requestedRole,
  data: request.data,
});
