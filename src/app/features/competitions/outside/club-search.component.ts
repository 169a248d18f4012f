/*
 * Lets the user look for a club by typing and hands the chosen one to the parent. One form control
 * holds either the typed text or the picked record, and `show` splits its value into the `text`
 * and `club` signals. The options in `found` follow from `text` and the `clubs` input. A change of
 * the control is reported through `chosen` only if it changes `club`, while a change of `disabled`
 * empties the control silently.
 */
import { booleanAttribute, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import type { ClubRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { ImagesService } from '@core/services/images.service';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';

/** Finds one of the platform's clubs by three or more letters of its name. */
@Component({
  selector: 'app-club-search',
  imports: [
    FormFields,
    IconButtonComponent,
    LazyLoadImageDirective,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatOption,
  ],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <input
        matInput
        [attr.aria-label]="label()"
        [placeholder]="placeholder() | translate"
        [formControl]="box"
        [matAutocomplete]="options"
      />
      @if (club()) {
        <app-icon-button
          matSuffix
          icon="fas fa-xmark"
          text="global.button.remove"
          [subject]="label()"
          (click)="box.reset()"
        />
      }
      <mat-autocomplete #options [displayWith]="nameOf">
        @for (option of found(); track option.id) {
          <mat-option [value]="option">
            <img appLazyLoadImage alt="" type="club" [src]="imagesService.getCustomClubImage(option.id)" />
            {{ nameOf(option) }}
          </mat-option>
        }
      </mat-autocomplete>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      width: 100%;
    }

    img {
      width: 28px;
      height: 28px;
      margin-right: var(--space-2);
      object-fit: contain;
      vertical-align: middle;
    }
  `,
})
export class ClubSearchComponent {
  private readonly clubsService = inject(ClubsService);
  protected readonly imagesService = inject(ImagesService);

  readonly clubs = input.required<readonly ClubRecord[]>();
  /** The accessible name. */
  readonly label = input.required<string>();
  readonly placeholder = input.required<string>();
  /** Shows clubs by their public name. They are still found by `name`. */
  readonly publicNames = input(false, { transform: booleanAttribute });
  /** Empties the box too, without emitting. */
  readonly disabled = input(false);
  /** Emits null when the user clears the box or types over the chosen club. */
  readonly chosen = output<ClubRecord | null>();

  /**
   * Non-nullable, so the remove button's `reset()` gives '' and not null. That value still passes
   * through `valueChanges`, which is how the parent hears that the club is gone.
   */
  protected readonly box = new FormControl<string | ClubRecord>('', { nonNullable: true });
  protected readonly club = signal<ClubRecord | null>(null);
  private readonly text = signal('');
  /**
   * Matching ignores case and looks anywhere in the name: "uni" finds "FC United", while "un" has
   * only two letters and gives an empty list.
   */
  protected readonly found = computed(() => {
    const text = this.text().toLowerCase();
    return text.length > 2 ? this.clubs().filter(({ name }) => name.toLowerCase().includes(text)) : [];
  });

  /**
   * An arrow property, because the autocomplete calls it as a bare function through `displayWith`
   * and `this` must still be the component.
   */
  protected readonly nameOf = (value: string | ClubRecord | null): string => {
    if (!value || typeof value === 'string') return value ?? '';
    return this.publicNames() ? this.clubsService.getClubPublicName(value) : value.name;
  };

  constructor() {
    this.box.valueChanges.pipe(takeUntilDestroyed()).subscribe((value) => {
      // Must be read before `show` overwrites it. Typing "abc" with no club chosen goes from null
      // to null and emits nothing; the first letter typed over a chosen club emits null.
      const before = this.club();
      this.show(value);
      if (this.club() !== before) this.chosen.emit(this.club());
    });
    // Runs once at the start and again when `disabled` changes in either direction, so enabling
    // the box empties it as well.
    effect(() => {
      const disabled = this.disabled();
      untracked(() => {
        // `emitEvent: false` keeps the subscription above from emitting, so `show('')` has to
        // bring the signals in line by hand.
        this.box.reset({ value: '', disabled }, { emitEvent: false });
        this.show('');
      });
    });
  }

  private show(value: string | ClubRecord): void {
    // A picked club sets the text to '', which also empties the options.
    this.text.set(typeof value === 'string' ? value : '');
    this.club.set(typeof value === 'string' ? null : value);
  }
}
