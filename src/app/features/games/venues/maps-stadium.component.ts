/*
 * Keeps a venue's address field and its map marker in step, in both directions. Typed text runs
 * through `typed` to a delayed search, while a chosen result or a dragged marker ends in `moveTo`,
 * which asks for the address at the new position. `storedAddress` remembers the venue's address as
 * loaded, and `placedAddress` the text that belongs to the marker. On saving, the field is
 * compared with both to decide whether the stored place is kept, the marker's position is used or
 * the text is looked up.
 */
import { Component, computed, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, firstValueFrom, merge, of, Subject, switchMap, takeUntil, timer } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiGameFieldService } from '@communications/api-game-field.service';
import type { FoundAddress, StadiumBody } from '@communications/api-game-field.service';
import type { Id, StadiumRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { recordForm } from '@shared/forms/record-form';
import { MapComponent } from '../maps/map.component';
import { MapService } from '../maps/map.service';
import type { Position } from '../maps/map.service';

const shortestSearch = 8;
/**
 * In milliseconds, as `timer` takes it.
 */
const typingPause = 300;
const zooms = { world: 1, region: 8, town: 12 };

type Coordinates = Pick<StadiumRecord, 'latitude' | 'longitude'>;

/** A venue without a position is stored at 0 and 0. One alone may be right, as on the meridian through Castellón. */
const hasPosition = ({ latitude, longitude }: Coordinates) => !!Number(latitude) || !!Number(longitude);
/**
 * `Number` accepts numeric text as well, so "39.98" is sent as 39.98.
 */
const placeOf = ({ address, latitude, longitude }: StadiumRecord) => ({
  address,
  latitude: Number(latitude),
  longitude: Number(longitude),
});

/**
 * Lets addresses that differ only in full stops and spacing count as equal: "C. Mayor  5" and "C
 * Mayor 5" both give the latter.
 */
const normalizeAddressText = (text: string) => text.replaceAll('.', '').replace(/\s+/g, ' ').trim();

/** Adds or edits a venue. Its position comes from an address search or from dragging the marker. */
@Component({
  selector: 'app-maps-stadium',
  imports: [
    AlertsComponent,
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MapComponent,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatOption,
    SpinnerComponent,
    TranslatePipe,
  ],
  templateUrl: './maps-stadium.component.html',
  styles: `
    app-map {
      height: 300px;
    }

    small {
      display: block;
    }
  `,
})
export class MapsStadiumComponent {
  private readonly apiGameFieldService = inject(ApiGameFieldService);
  private readonly clubsService = inject(ClubsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  private readonly mapService = inject(MapService);
  private readonly mode = inject(AuthService).isSuperAdmin() && inject(Router).url.includes('sadmin') ? 'API' : 'CLUB';
  /** Undefined for a new venue. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  protected readonly addressForm = inject(NonNullableFormBuilder).group({
    name: requiredText(),
    address: requiredText(),
  });
  /** Empty once somebody has moved the marker. */
  private storedAddress = '';
  protected readonly venue = recordForm('venue', {
    load: () => (this.id ? this.apiGameFieldService.getStadium(this.id) : null),
    form: {
      // While the address counts as unchanged, the stored spelling is reported in place of the
      // geocoder's, so the form's values do not differ from the venue's merely because the marker
      // was placed.
      getRawValue: () => {
        const { name, address } = this.addressForm.getRawValue();
        return { name, address: this.keepsAddress() ? this.storedAddress : address };
      },
      patchValue: (values) => {
        this.addressForm.patchValue(values);
        // A colleague's address that the user takes over keeps its place, too.
        this.storedAddress = values.address ?? this.storedAddress;
      },
      control: () => this.addressForm,
    },
    values: ({ name, address }) => ({ name, address }),
  });
  /**
   * A new venue has no place to wait for. An existing one is ready only after `placeOnVenue`,
   * which may have to search first.
   */
  private readonly isPlaced = signal(!this.id);
  protected readonly isLoaded = computed(() => this.venue.isReady() && this.isPlaced());
  protected readonly position = signal<Position>({ lat: 0, lng: 0 });
  protected readonly zoom = signal(zooms.world);
  protected readonly geocoderFailure = signal('');

  protected readonly typed = new Subject<string>();
  /**
   * Each move ends the address lookup of the move before it.
   */
  private readonly moves = new Subject<void>();
  /** The text of the address field that belongs to the marker's position. */
  private placedAddress = '';
  /**
   * New text drops the pending pause or search, so a late answer cannot replace a newer one.
   * "Calle Ma" has 8 characters and is searched after the pause; "Calle M" has 7 and empties the
   * list at once.
   */
  protected readonly results = toSignal(
    this.typed.pipe(
      switchMap((text) =>
        text.length < shortestSearch ? of([]) : timer(typingPause).pipe(switchMap(() => this.search(text))),
      ),
    ),
    { initialValue: [] },
  );

  constructor() {
    if (!this.id) void this.placeOnDevice();
    // `placeOnVenue` can reach `moveTo` without a pause, and that reads `position`. Without
    // `untracked` the effect would depend on it, and every drag of the marker would send it back
    // to the stored place.
    effect(() => {
      const venue = this.venue.stored();
      if (venue) untracked(() => void this.placeOnVenue(venue));
    });
  }

  /**
   * The order matters. The empty text clears the results, but would also cancel the lookup if it
   * came after the move. `placedAddress` is set last because `moveTo` overwrites it with the
   * field's text.
   */
  protected choose({ address, latitude, longitude }: FoundAddress): void {
    this.typed.next('');
    this.moveByHand({ lat: latitude, lng: longitude });
    this.placedAddress = address;
  }

  protected moveByHand(position: Position): void {
    // A dirty field also stops a late answer from `placeOnDevice` from moving the marker again.
    this.addressForm.controls.address.markAsDirty();
    // From here on `keepsAddress` is false, so saving takes the new position even if the address
    // reads as before.
    this.storedAddress = '';
    this.moveTo(position);
  }

  protected save(): Promise<void> {
    return this.venue.submit(
      async ({ name, address }, present) => {
        // A venue whose address is unchanged but that has no position yet does not keep its place,
        // and gets one from the marker or a search.
        const keepsPlace = present && this.keepsAddress() && hasPosition(present);
        const body: StadiumBody = {
          ...(present && { id: present.id }),
          name,
          ...(keepsPlace ? placeOf(present) : { address, ...(await this.positionOfAddress()) }),
          mode: this.mode,
        };
        // An existing venue stays with its own club, whoever edits it.
        const clubId = present?.clubId || this.clubsService.getClubId();
        // The same call serves new and existing venues; the body has an `id` only for the latter.
        return firstValueFrom(this.apiGameFieldService.createStadium(clubId, body));
      },
      () => this.dialogRef.close(true),
    );
  }

  /** The geocoder writes the stored address in its own way, which is not meant to change the venue. */
  private keepsAddress(): boolean {
    const { address } = this.addressForm.getRawValue();
    // With "C/ Mayor 5" stored and "Calle Mayor, 5" written by the geocoder, either text counts as
    // unchanged, but "Calle Mayor, 7" does not. The first test is needed after a move by hand,
    // when the field can still equal `placedAddress`.
    return !!this.storedAddress && [this.storedAddress, this.placedAddress].includes(address);
  }

  /** An address that was typed after the marker was placed is looked up. Coordinates of 0 mean "no position". */
  private async positionOfAddress(): Promise<Coordinates> {
    const { address } = this.addressForm.getRawValue();
    if (normalizeAddressText(address) === normalizeAddressText(this.placedAddress)) {
      return { latitude: this.position().lat, longitude: this.position().lng };
    }
    // A failed search completes without a value, which would make `firstValueFrom` reject. The
    // default turns it into "nothing found", so the venue can still be saved, without a position.
    const [found] = await firstValueFrom(this.search(address), { defaultValue: [] });
    return { latitude: found?.latitude ?? 0, longitude: found?.longitude ?? 0 };
  }

  private async placeOnVenue(venue: StadiumRecord): Promise<void> {
    const [place] = hasPosition(venue)
      ? [venue]
      : await firstValueFrom(this.search(venue.address ?? ''), { defaultValue: [] });
    if (place) this.moveTo({ lat: Number(place.latitude), lng: Number(place.longitude) });
    // Set even when no place was found, as `isLoaded` would otherwise stay false for good.
    this.isPlaced.set(true);
  }

  private async placeOnDevice(): Promise<void> {
    // `moveTo` sets a new object each time, so finding the same object later proves that the
    // marker has not moved meanwhile.
    const before = this.position();
    const position = await this.mapService.devicePosition();
    // The browser's question may be answered long after the person has started on the address.
    if (position && this.position() === before && this.addressForm.controls.address.pristine) this.moveTo(position);
  }

  /** The address that is found replaces the field's text, unless the marker moves or the person types first. */
  private moveTo(position: Position): void {
    // Some callers arrive here after waiting for an answer, when the dialog may be closed already.
    if (this.destroyRef.destroyed) return;
    // Has to come before the new lookup subscribes, since that one listens to `moves` as well and
    // would end itself.
    this.moves.next();
    // Until an address is found, the present text counts as the marker's. Saving in the meantime
    // then uses the position without a search.
    this.placedAddress = this.addressForm.controls.address.value;
    // Six decimals are kept, so 39.98612345 becomes 39.986123.
    this.position.set({ lat: Number(position.lat.toFixed(6)), lng: Number(position.lng.toFixed(6)) });
    // Only ever zooms in here: the world view of 1 goes to 8, while a closer view of 12 stays.
    this.zoom.update((zoom) => Math.max(zoom, zooms.region));
    this.geocoderFailure.set('');
    this.mapService
      .reverseGeocode(this.position())
      .pipe(takeUntil(merge(this.moves, this.typed)), takeUntilDestroyed(this.destroyRef))
      .subscribe((found) => {
        // A failure leaves the field, `placedAddress` and the zoom as they are.
        if (found && 'failure' in found) return this.geocoderFailure.set(found.failure);
        if (found) {
          // Set together with the field, so that the new text is recognised as belonging to the
          // marker and not as typed.
          this.placedAddress = found.address;
          this.addressForm.controls.address.setValue(found.address);
        }
        this.zoom.set(zooms.town);
      });
  }

  /** A failed search emits nothing, so the last results stay. */
  private search(text: string): Observable<FoundAddress[]> {
    // The error is caught inside the inner stream. If it reached `typed`, the results would stop
    // reacting to further typing.
    return this.apiGameFieldService.searchDirection(normalizeAddressText(text)).pipe(catchError(() => EMPTY));
  }
}
