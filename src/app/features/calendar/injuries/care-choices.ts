import { inject } from '@angular/core';
import { forkJoin, map, of } from 'rxjs';
import { ApiInjuriesService } from '@communications/api-injuries.service';
import { ApiUsersService } from '@communications/api-users.service';
import { personChoices } from '@shared/people/who';
import type { Id, InjuryTreatmentRecord } from '@core/records';
import { staffRoles } from '@core/rights';
import { AuthService } from '@core/services/auth.service';

/** Returns the request for the people and the medical services on offer. */
export function careChoices() {
  const choicesOf = personChoices();
  // Only the staff may list the club's people.
  const users = inject(AuthService).hasSomeRole(staffRoles) ? inject(ApiUsersService).getUsers() : of([]);
  return forkJoin([users, inject(ApiInjuriesService).getHealthcares()]).pipe(
    map(([people, healthcares]) => ({
      people: choicesOf(people),
      healthcares: healthcares.map((entry) => ({ id: entry.id, name: entry.title })),
    })),
  );
}

/** The present manager of an injury or a treatment is always on offer. */
export function withManager<Choice extends { id: Id; name?: string | null }>(
  people: readonly Choice[],
  record: Pick<InjuryTreatmentRecord, 'medicalManagerId' | 'medicalManager_firstName'> | null,
) {
  const id = record?.medicalManagerId;
  if (!id || people.some((person) => person.id === id)) return people;
  return [{ id, name: record.medicalManager_firstName }, ...people];
}
