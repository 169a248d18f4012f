/*
 * Searches clubs while the user types, and can create a club instead. The text runs from `search`
 * through `searched` into the `clubs` resource, which loads again whenever that signal changes.
 * Creating uses a separate form and submission, and closes the dialog with the new club as its
 * result.
 */
import { Component, inject, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { ApiClubsService } from '@communications/api-clubs.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { outcomeAt } from '@core/requests/api-error';
import type { ClubRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { ImageRowComponent } from '@shared/zaldek-table/cells/image-row.component';

const shortestSearch = 3;

/** The first step of adding a team: finds its club, which a super administrator may also create. */
@Component({
  selector: 'app-associate-club-competition-dialog',
  imports: [DialogFrameComponent, FormFields, ImageRowComponent, LoadStateComponent, MatButton],
  templateUrl: './associate-club-competition-dialog.component.html',
  styleUrl: './team-dialogs.scss',
})
export class AssociateClubCompetitionDialogComponent {
  private readonly apiClubsService = inject(ApiClubsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  protected readonly dialogRef = inject<MatDialogRef<unknown, ClubRecord>>(MatDialogRef);
  protected readonly isSuper = inject(AuthService).isSuperAdmin();

  protected readonly isCreating = signal(false);
  protected readonly search = new FormControl('', { nonNullable: true });
  /**
   * While this is undefined the resource stays idle, so nothing is requested before the first
   * search that is long enough.
   */
  private readonly searched = signal<string | undefined>(undefined);
  protected readonly clubs = rxResource({
    params: this.searched,
    stream: ({ params: text }) => this.apiSectionsService.getClubsWithSections(text),
  });

  protected readonly form = new FormGroup({ name: requiredText() });
  protected readonly sending = submission(this.form);

  constructor() {
    // `takeUntilDestroyed` without an argument needs an injection context, which the constructor
    // provides.
    this.search.valueChanges.pipe(takeUntilDestroyed()).subscribe((text) => {
      // A shorter text leaves the last search in place: `abc` starts a request, and deleting the
      // `c` keeps the clubs found for `abc`.
      if (text.length >= shortestSearch) this.searched.set(text);
    });
  }

  protected backToSearch(): void {
    // The error belongs to the attempt to create a club, so it is cleared before the search shows
    // again.
    this.sending.error.set('');
    this.isCreating.set(false);
  }

  protected async create(): Promise<void> {
    await this.sending.run(
      async () => this.dialogRef.close(await this.apiClubsService.createClub(this.form.getRawValue())),
      { unanswered: outcomeAt('/admin/sadmin') },
    );
  }
}
