/*
 * Shows the clubs of an outside source and collects an entry for each one to be linked or created.
 * The source is an input that provides both the rows and the saving, so the component is not bound
 * to a particular one. Linking and creating write under the same key, the club's id in the source,
 * so a row holds one choice or the other. `save` sends the collected entries together.
 */
import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { forkJoin } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiClubsService } from '@communications/api-clubs.service';
import type { ClubLinkEntry, ClubRecord, Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { ClubSearchComponent } from './club-search.component';
import { reportedSubmission, rowEntries } from './outside-saving';

export interface OutsideClub {
  /** The club's id in the source. */
  id: Id;
  name: string;
  organizer?: string;
  /** The entry that has the platform create a club for it. */
  entry: ClubLinkEntry;
}

export interface ClubSource {
  /** A catalogue key or a fixed text. */
  nameHeading: string;
  hasOrganizers: boolean;
  list(): Observable<OutsideClub[]>;
  save(entries: ClubLinkEntry[]): Observable<unknown>;
}

/** Links each club of an outside source to a club of the platform, or has one created for it. */
@Component({
  selector: 'app-club-links',
  imports: [
    AlertsComponent,
    ClubSearchComponent,
    FormActionsComponent,
    LabelPipe,
    LoadStateComponent,
    MatCheckbox,
    TranslatePipe,
  ],
  templateUrl: './club-links.component.html',
  styleUrl: './outside-table.scss',
})
export class ClubLinksComponent {
  private readonly apiClubsService = inject(ApiClubsService);

  readonly source = input.required<ClubSource>();

  protected readonly lists = rxResource({
    params: this.source,
    // `forkJoin` emits once both requests have completed and fails if either does, so rows do not
    // appear without the clubs to link them to.
    stream: ({ params: source }) => forkJoin({ rows: source.list(), clubs: this.apiClubsService.getAllClubs() }),
  });
  protected readonly clubsScraper = rowEntries<ClubLinkEntry>();
  protected readonly sending = reportedSubmission([this.clubsScraper], () => this.lists.reload());

  /**
   * An entry without an id stands for a club to be created, one with an id for a link. A row
   * without an entry is neither.
   */
  protected createsNew({ id }: OutsideClub): boolean {
    const entry = this.clubsScraper.get(id);
    return !!entry && !entry.id;
  }

  protected link({ id, entry }: OutsideClub, club: ClubRecord | null): void {
    // The source's `entry` must not carry an id: spread last, it would replace that of the chosen
    // club. A null club is passed on as null and withdraws the link.
    this.clubsScraper.set(id, club && { id: club.id, ...entry });
  }

  protected setCreateNew({ id, entry }: OutsideClub, createNew: boolean): void {
    this.clubsScraper.set(id, createNew ? entry : null);
  }

  protected save(): Promise<void> {
    // The entries are gathered inside the callback, so they are those present when `send` runs it.
    return this.sending.send(() => this.source().save(this.clubsScraper.all()));
  }
}
