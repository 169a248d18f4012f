import { DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { ClubStylesRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { changedFields } from '@shared/forms/changes';
import { completeTheme } from './theme-colours';

type Styles = Partial<ClubStylesRecord>;

/** Dresses the whole application in the colours and fonts being tried out, until the editor that provides it closes. */
@Injectable()
export class ThemePreview {
  private readonly clubsService = inject(ClubsService);
  private readonly clubId = this.clubsService.getClubId();
  /** What the club has stored, which may lack some colours. */
  private stored: Styles | null = null;

  /** What the editor shows and saves. */
  readonly theme = signal(completeTheme({}));

  constructor() {
    inject(DestroyRef).onDestroy(() => this.dress({}));
  }

  pick(styles: Styles): void {
    this.theme.update((theme) => ({ ...theme, ...styles }));
    this.dress(changedFields(completeTheme(this.stored ?? {}), this.theme()));
  }

  keep(stored: Styles): void {
    this.stored = stored;
  }

  private dress(picked: Styles): void {
    // Changing the club also closes the editor, and the new club's theme must stay.
    if (this.stored && this.clubsService.getClubId() === this.clubId)
      this.clubsService.setClubStyles({ ...this.stored, ...picked });
  }
}
