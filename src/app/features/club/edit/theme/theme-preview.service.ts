import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import type { ClubStylesRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { completeTheme } from './theme-colours';

type Styles = Partial<ClubStylesRecord>;

/** Dresses the whole application in the colours and fonts being tried out, until the editor that provides it closes. */
@Injectable()
export class ThemePreview {
  private readonly clubsService = inject(ClubsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly clubId = this.clubsService.getClubId();

  private readonly defaultClubStyles = signal<Styles | null>(null);
  private readonly picked = signal<Styles>({});
  /** What the editor shows and saves. */
  readonly theme = computed(() => completeTheme({ ...this.defaultClubStyles(), ...this.picked() }));

  /** Whether something was picked that is not stored. */
  readonly isChanged = computed(() => {
    const stored = this.defaultClubStyles() ?? {};
    return Object.entries(this.picked()).some(([field, value]) => stored[field as keyof Styles] !== value);
  });

  /** What a save sends: what was picked, and the default of what the club lacks. */
  changes(): Styles {
    const stored = completeTheme(this.defaultClubStyles() ?? {});
    const isLacking = (field: string) => !this.defaultClubStyles()?.[field as keyof Styles];
    const changed = Object.entries(this.theme()).filter(
      ([field, value]) => isLacking(field) || stored[field as keyof Styles] !== value,
    );
    return Object.fromEntries(changed);
  }

  constructor() {
    this.destroyRef.onDestroy(() => {
      this.picked.set({});
      this.apply();
    });
  }

  start(stored: Styles): void {
    this.defaultClubStyles.set(stored);
  }

  pick(styles: Styles): void {
    this.picked.update((picked) => ({ ...picked, ...styles }));
    this.apply();
  }

  /** A save that ends after the editor has closed still takes effect. What was picked meanwhile stays to be saved. */
  keep(saved: Styles, sent: Styles): void {
    const isSent = ([field, value]: [string, unknown]) => sent[field as keyof Styles] === value;
    this.picked.update((picked) => Object.fromEntries(Object.entries(picked).filter((entry) => !isSent(entry))));
    this.defaultClubStyles.set(saved);
    this.apply();
  }

  private apply(): void {
    const stored = this.defaultClubStyles();
    // Changing the club also closes the editor, and the new club's theme must stay.
    if (stored && this.clubsService.getClubId() === this.clubId) {
      this.clubsService.setClubStyles({ ...stored, ...this.picked() });
    }
  }
}
