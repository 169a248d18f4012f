/*
 * Loads sports, their positions and the club's sections, and caches the sports and the sections in
 * a shared service. Requests that alter sections go through `change`, which drops the cached
 * sections, so the next `getAllSections` loads them again. A revision number ties each load to the
 * state of the cache at its start and keeps late answers out.
 */
import { inject, Injectable } from '@angular/core';
import { map, of, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import type { ClubRecord, Id, Json, SportPositionRecord, SportRecord, SportSectionRecord } from '@core/records';
import { onClubChange } from '@core/services/club-scope.service';
import { SectionsService } from '@core/services/sections.service';
import { ApiClient, at, sendNow, query } from './rest';

type SectionFields = Partial<Pick<SportSectionRecord, 'name' | 'sportId' | 'visibility'>>;
/** Players or staff. */
type PositionType = 'PLA' | 'COA';

/** The sports of the platform and the sections that a club has for them. */
@Injectable({ providedIn: 'root' })
export class ApiSectionsService extends ApiClient {
  private readonly sectionsService = inject(SectionsService);
  /** Incremented when the cached sections become stale, so that responses to earlier requests are not cached. */
  private revision = 0;

  constructor() {
    super();
    // The cached sections belong to one club. Clearing them here also raises the revision, so an
    // answer for the former club that is still on its way is not cached for the new one.
    onClubChange(() => this.cleanAllSections());
  }

  getAllClubsBySport(sport: Id = '18'): Promise<ClubRecord[]> {
    return sendNow(this.rest.raw.get(at`/clubs?expand=section&expandFilter=sportId=${sport}`));
  }

  getAllClubsBySportFilter(sport: Id, filter: string): Promise<ClubRecord[]> {
    return sendNow(this.rest.raw.get(at`/clubs?filter=${filter}&expand=section&expandFilter=sportId=${sport}`));
  }

  getClubsWithSections(filter: string): Observable<ClubRecord[]> {
    return this.rest.raw.get(at`/clubs${query({ expand: 'section', filter })}`);
  }

  getSectionBySport(
    sport: Id,
    clubId: Id = this.club,
    hasCompetition = false,
  ): Observable<{ rows: SportSectionRecord[] }> {
    return this.rest.get(at`/clubs/${clubId}/sport_sections?filters=sportId=${sport}&hasCompetition=${hasCompetition}`);
  }

  /** Caches the sections until one of them changes. An editor needs the `latest`. */
  getAllSections(latest = false): Observable<SportSectionRecord[]> {
    // Null means not loaded. An empty array is truthy, so a club without sections is answered from
    // the cache too.
    const held = !latest && this.sectionsService.getAllSections();
    if (held) return of(held);
    // Copied when the method is called. If it is 3 here and a section is changed meanwhile, the
    // counter has moved on when the answer arrives: the caller still gets the list, but it is not
    // cached.
    const { revision } = this;
    return this.rest.get<{ rows?: SportSectionRecord[] | null }>(at`/clubs/${this.club}/sport_sections`).pipe(
      map(({ rows }) => rows ?? []),
      tap((sections) => {
        if (revision === this.revision) this.sectionsService.setAllSections(sections);
      }),
    );
  }

  cleanAllSections(): void {
    this.revision++;
    this.sectionsService.setAllSections(null);
  }

  createSection(section: SectionFields): Observable<SportSectionRecord> {
    return this.change(this.rest.post(at`/clubs/${this.club}/sport_section`, section));
  }

  updateSection(section: SectionFields, id: Id | Id[]): Observable<SportSectionRecord> {
    return this.change(this.rest.set(at`/clubs/${this.club}/sport_section/${id}`, section));
  }

  deleteSection(id: Id | Id[]): Observable<Json> {
    return this.change(this.rest.delete(at`/clubs/${this.club}/sport_section/${id}`));
  }

  updateSectionOrder(order: { ord: number; id: Id }[]): Observable<Json> {
    return this.change(this.rest.patch(at`/clubs/${this.club}/admin/sport_section/order`, order));
  }

  updateSectionCompetitionSettings(settings: { id: Id; hasCompetition: boolean }[]): Observable<Json> {
    return this.change(this.rest.patch(at`/clubs/${this.club}/admin/sport_sections/hasCompetition`, settings));
  }

  getAllSports(): Observable<SportRecord[]> {
    // The sports are the same for all clubs, so a change of club leaves them cached.
    const held = this.sectionsService.getSports();
    if (held) return of(held);
    return this.rest.raw
      .getPublic<SportRecord[]>('/sports')
      .pipe(tap((sports) => this.sectionsService.setSports(sports)));
  }

  getSport(id: Id): Promise<SportRecord> {
    return sendNow(this.rest.raw.get(at`/sports/${id}`));
  }

  /** With `grouped`, returns the sports, each with its positions. */
  getPositions(sportIds: Id | Id[], type?: PositionType, grouped?: 'false'): Observable<SportPositionRecord[]>;
  getPositions(
    sportIds: Id | Id[],
    type: PositionType,
    grouped: 'true',
  ): Observable<{ code: string; sportPositions: SportPositionRecord[] }[]>;
  /**
   * `grouped` is the text 'true' or 'false', not a boolean, and selects the overload that
   * describes the answer.
   */
  getPositions(sportIds: Id | Id[], type: PositionType = 'PLA', grouped = 'false'): Observable<unknown[]> {
    return this.rest.getPublic(at`/sport_positions${query({ sportIds, type, grouped })}`);
  }

  /** Clears the cached sections both before the request and after it succeeds. */
  private change<T>(request: Observable<T>): Observable<T> {
    // Happens when the method is called, even before anyone subscribes, so readers stop getting
    // the old list at once.
    this.cleanAllSections();
    // Sections loaded while the change was running may still show the old state. The second
    // clearing removes them and outdates loads still open: from 0 the revision goes to 1, then to
    // 2, so a load begun at 1 is not cached. If the request fails, this step does not run.
    return request.pipe(tap(() => this.cleanAllSections()));
  }
}
