import { DestroyRef, inject } from '@angular/core';
import type { Signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatDialog } from '@angular/material/dialog';
import { take } from 'rxjs';
import type { Observable } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { errorStatus } from '@core/requests/api-error';
import { heldRecord } from '@core/held-record';
import { followRecords } from '@core/requests/record-changes';
import type { CompetitionRecord, Id, OrganizationRecord } from '@core/records';
import { CompetitionService } from '@core/services/competition.service';
import { OrganizationsService } from '@core/services/organizations.service';
import type { RecordKind } from '@core/requests/written-records';
import { competitionLink } from './competition-links';

interface Holder<T> {
  heldId: () => Id;
  held: () => T | null;
  load: (id: Id) => Observable<T>;
  hold: (record: T) => void;
  /** The page that lists such records. */
  list: () => string;
}

/** Returns the organizer that the page is about. */
export function injectOrganizer(): Signal<OrganizationRecord> {
  const api = inject(ApiOrganizationsService);
  const holder = inject(OrganizationsService);
  const competitionService = inject(CompetitionService);
  return viewedRecord('organizer', {
    heldId: () => holder.getOrganizationId(),
    held: () => holder.getOrganization(),
    load: (id) => api.getOrganization(id),
    hold: (organizer) => {
      holder.setOrganization(organizer);
      competitionService.setOrganization(organizer);
    },
    list: () => competitionLink(),
  });
}

/** Returns the competition that the page is about. */
export function injectCompetition(): Signal<CompetitionRecord> {
  const api = inject(ApiCompetitionsService);
  const holder = inject(CompetitionService);
  const organizers = inject(OrganizationsService);
  return viewedRecord('competition', {
    heldId: () => holder.getCompetitionId(),
    held: () => holder.getCompetition(),
    load: (id) => api.getCompetition(id),
    hold: (competition) => holder.setCompetition(competition),
    list: () => competitionLink(organizers.getOrganizationId()),
  });
}

/**
 * Reads the record again after each change. If it was deleted, the list takes the place of its page, but not before the
 * user has closed the editor that tells of it. If the read fails, the page keeps the former record, and its lists tell of
 * the fault.
 */
function viewedRecord<T extends { id: Id }>(
  kind: RecordKind,
  { heldId, held, load, hold, list }: Holder<T>,
): Signal<T> {
  const globalVars = inject(GlobalVars);
  const record = heldRecord(held);
  const dialog = inject(MatDialog);
  const destroyRef = inject(DestroyRef);
  // The next page's guard may have named another record while this page is still on screen.
  const isHeld = () => heldId() === record().id;
  const leave = () =>
    dialog.afterAllClosed
      .pipe(take(1), takeUntilDestroyed(destroyRef))
      .subscribe(() => isHeld() && void globalVars.navigate(list()));
  followRecords([kind], () => {
    if (!isHeld()) return;
    load(record().id)
      .pipe(takeUntilDestroyed(destroyRef))
      .subscribe({
        next: (present) => isHeld() && hold(present),
        error: (error: unknown) => errorStatus(error) === 404 && leave(),
      });
  });
  return record;
}
